#pragma once

#include "gameui/screens/screen_base.h"
#include "menus/leaderboards/leaderboard_list.h"

namespace grindle {

class IMultiplayerMatchmaking;

// How the player stands among all others: a tab for each leaderboard, that of his region first.
class LeaderboardsPanel : public Component {
  public:
    ButtonSymbol* tabPrototype = nullptr;
    SceneObject* tabsContainer = nullptr;
    MainLeaderboardItem* playerRow = nullptr;
    MainLeaderboardItem* guildRow = nullptr;
    LeaderboardList* list = nullptr;
    SceneObject* noLeaderboardsMessage = nullptr;

    void GotoGroup(const LeaderboardGroup& leaderboard);

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnEnable() override;

    static constexpr auto Fields() {
        using L = LeaderboardsPanel;
        return FieldsOf<&L::tabPrototype, &L::tabsContainer, &L::playerRow, &L::guildRow, &L::list,
                        &L::noLeaderboardsMessage>();
    }

  private:
    void MakeTabs();
    void OnTabClicked(ButtonSymbol& tab);
    void Load();
    void ReduceOldScores(std::vector<LeaderboardData>& best) const;

    GameConfigHandle* gameConfig_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    UserProfile* user_ = nullptr;
    IMultiplayerMatchmaking* matchmaking_ = nullptr;
    std::vector<ButtonSymbol*> tabs_;
    bool started_ = false;
    const LeaderboardGroup* leaderboard_ = nullptr;
};

// The leaderboards as a screen of their own, for who wants to see one of them.
class ScreenLeaderboards : public ScreenBase {
  public:
    LeaderboardsPanel* panel = nullptr;

    void SetCustomScreenLaunchData(const ScreenLaunchData& data) override;

    static constexpr auto Fields() {
        return FieldsOf<&ScreenLeaderboards::panel>(ScreenBase::Fields());
    }
};

}  // namespace grindle
