#pragma once

#include "gameui/portraits/portrait_3d_panel.h"
#include "gameui/screens/screen_base.h"
#include "menus/arenas/card_row.h"
#include "menus/arenas/main_arena_select_button.h"
#include "menus/tournaments/tournament_button.h"

namespace grindle {

class BuyingHelper;
class GameAssetLoader;
class GameStartingUtils;
class MetaUi;
class NewsFeedsManager;
class RewardingGroup;
class RootUI;
class UserProfile;
struct GachaBoxTemplate;

// The player's home: his arenas, each with the map that it plays now and the chest that it fills,
// the tournaments, and one of his heroes.
class ScreenArenas : public ScreenBase {
  public:
    MainArenaSelectButton* arenaBtnPrototype = nullptr;
    SceneObject* arenaBtnArea = nullptr;
    CardRow* cards = nullptr;
    Portrait3DPanel* heroRender = nullptr;

    ScreenOutroDirection PreviousScreenReplacementDirection() const override {
        return ScreenOutroDirection::Right;
    }
    void PrintListOfLevels();
    // Enter starts the next match here, as it does after one.
    ButtonSymbol* ButtonForEnter() const override;

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;
    void MovedToTop() override;
    void SetCustomScreenLaunchData(const ScreenLaunchData& data) override;

    static constexpr auto Fields() {
        using S = ScreenArenas;
        return FieldsOf<&S::arenaBtnPrototype, &S::arenaBtnArea, &S::cards, &S::heroRender>(
            ScreenBase::Fields());
    }

  private:
    bool ShowHeroOfNews() const;
    void AddButton(const ArenaTemplate& arena, int index);
    void AddTournaments(int index);
    bool KnowsAllTournaments() const;
    void ShowWhereHePlays();
    void OpenWantedTournament();
    void ShowHero();
    void OnPlay(ButtonSymbol& button);
    void OnOpenChest(ButtonSymbol& button);
    void OnChestInfo(ButtonSymbol& button);
    void OnSkipChest(ButtonSymbol& button);
    void OnUnlock(ButtonSymbol& button);
    void OpenChest(const ArenaTemplate& arena);

    RootUI* ui_ = nullptr;
    UserProfile* user_ = nullptr;
    GameStartingUtils* starter_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    MetaUi* metaUi_ = nullptr;
    NewsFeedsManager* newsFeeds_ = nullptr;
    std::vector<MainArenaSelectButton*> shown_;
    std::vector<Weak<IPlayerTournament>> known_;  // when they were listed
    std::vector<Weak<TournamentButton>> tournaments_;
    const TournamentTemplate* wantedTournament_ = nullptr;
    bool started_ = false;
};

}  // namespace grindle
