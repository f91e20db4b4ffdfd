#pragma once

#include "gameui/arenas/trophy_division_ui.h"
#include "gameui/players/player_avatar_panel.h"
#include "menus/tournaments/tournament_reward_panel.h"

namespace grindle {

struct LeaderboardData;
struct LeaderboardRewardTemplate;

// A row of a leaderboard. The labels for names read no markup, as others have written them.
class MainLeaderboardItem : public Component {
  public:
    Label* positionTxt = nullptr;  // all parts are optional
    Label* nameTxt = nullptr;
    Label* levelNameTxt = nullptr;
    Label* scoreTxt = nullptr;
    Label* guildNameTxt = nullptr;
    PlayerAvatarPanel* avatarUi = nullptr;
    TrophyDivisionUi* divisionUi = nullptr;
    SceneObject* inGuildHolder = nullptr;
    std::vector<SceneObject*> isUserHolder;
    SceneObject* isNotUserHolder = nullptr;
    TournamentRewardPanel* reward = nullptr;

    // Places are counted from 1. The reward is null for a place that has none.
    void Populate(const LeaderboardData& data, int place, bool showLevel,
                  const LeaderboardRewardTemplate* placeReward = nullptr) const;

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using M = MainLeaderboardItem;
        return FieldsOf<&M::positionTxt, &M::nameTxt, &M::levelNameTxt, &M::scoreTxt,
                        &M::guildNameTxt, &M::avatarUi, &M::divisionUi, &M::inGuildHolder,
                        &M::isUserHolder, &M::isNotUserHolder, &M::reward>();
    }

  private:
    GameConfigHandle* gameConfig_ = nullptr;
    UserProfile* user_ = nullptr;
};

}  // namespace grindle
