// What happens at home when an arena opens and when a season ends.
#include <gtest/gtest.h>

#include "config/meta/arenas.h"
#include "gameui/guidance/lightbox_tutorial_overlay.h"
#include "gameui/rewards/reward_cards_sequence.h"
#include "gameui/root/root_ui.h"
#include "main/support/home.h"
#include "menus/arenas/card_row.h"
#include "menus/arenas/main_arena_select_button.h"
#include "menus/arenas/screen_arenas.h"
#include "meta/arenas/player_arena_seasons.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/meta_ui.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

std::vector<MainArenaSelectButton*> FindArenas(Home& home) {
    std::vector<MainArenaSelectButton*> arenas;
    home.Find<MainMenu>()->Object().FindAll(arenas);
    std::erase_if(arenas, [](const auto* arena) { return !arena->Object().Active(); });
    return arenas;
}

TEST(Arenas, TheOneThatWasOpenedIsMarkedAlone) {
    const CapturedLog log;
    Home home;
    ASSERT_TRUE(home.Wait<MainMenu>());
    home.Profile().Monies.SetTrophies(200);
    home.Find<MainMenu>()->Goto(MenuPlace::Social, {});
    home.Run(1);
    home.Find<MainMenu>()->Goto(MenuPlace::Arenas, {});
    home.Run(2);
    ASSERT_GE(FindArenas(home).size(), 2U);
    ButtonSymbol& unlock = *FindArenas(home)[1]->UnlockButon;
    ASSERT_TRUE(unlock.Object().Active());
    home.PressAtOnce(unlock, 5);
    home.Run(1);
    const std::vector<MainArenaSelectButton*> arenas = FindArenas(home);
    EXPECT_FALSE(arenas[0]->currentArenaHolder->Active());
    EXPECT_TRUE(arenas[1]->currentArenaHolder->Active());
    EXPECT_TRUE(arenas[1]->portrait->UnlockedContainer->Active());
    const auto& view = *home.Find<ScreenArenas>()->cards->view;
    const auto area = view.Viewport().WorldCorners();
    const float card = arenas[1]->Object().transform.PointToWorld({0, 0, 0}).x;
    EXPECT_TRUE(area[0].x < card && card < area[2].x) << "he sees where he can play now";
}

// A match that was settled meanwhile still belongs to the season, and is told before its end.
TEST(Arenas, ASeasonEndsAfterItsLastMatchWasTold) {
    const CapturedLog log;
    Home home;
    auto& startUp = home.scopes.App()->Get<StartUp>();
    startUp.Launch = [&home, openMenu = startUp.Launch](Container& session) {
        auto& user = session.Get<UserProfile>();
        user.EnsureLoaded({});
        user.Profile.Monies.SetTrophies(2'500);
        user.Profile.ArenaSeasons.UpdateSeason();
        for (auto& season : const_cast<GameConfig&>(home.config.Game.Data()).arenaSeasons) {
            season->cycleDurationMsecs /= 3;
        }
        auto& ui = session.Get<MetaUi>();
        for (const char* text : {"A match has ended.", "You have won."}) {
            ui.WhenMenuOpens([&ui, text](MetaUi::Done done) {
                ui.Tell({"", text, "OK"}, std::move(done));
            });
        }
        openMenu(session);
    };
    startUp.ForceRestart();
    ASSERT_TRUE(home.Wait<MainMenu>());
    auto& dialogs = home.Get<RootUI>().Dialogs();
    for (int message = 0; message < 2; ++message) {
        ASSERT_TRUE(dialogs.HasDialog());
        EXPECT_FALSE(home.Find<RewardCardsSequence>());
        EXPECT_EQ(home.Profile().Monies.Trophies(), 2'500);
        dialogs.CurrentDialog()->Close();
        home.Run(1);
    }
    EXPECT_TRUE(home.Find<RewardCardsSequence>());
    EXPECT_LT(home.Profile().Monies.Trophies(), 2'500);
}

TEST(Arenas, ASeasonDoesNotWaitForWhatTheNextMenuTells) {
    const CapturedLog log;
    Home home;
    ASSERT_TRUE(home.Wait<MainMenu>());
    home.Run(2);
    home.Get<MetaUi>().WhenMenuOpens([](const MetaUi::Done& done) { done(); });
    home.Profile().Monies.SetTrophies(2'500);
    for (auto& season : const_cast<GameConfig&>(home.config.Game.Data()).arenaSeasons) {
        season->cycleDurationMsecs /= 3;
    }
    home.Run(1);
    EXPECT_TRUE(home.Find<RewardCardsSequence>());
}

TEST(Arenas, NothingIsPointedOutBetweenMessages) {
    const CapturedLog log;
    Home home;
    auto& startUp = home.scopes.App()->Get<StartUp>();
    startUp.Launch = [](Container& session) {
        session.Get<UserProfile>().EnsureLoaded({});
        auto& ui = session.Get<MetaUi>();
        for (const char* text : {"A match has ended.", "You have won."}) {
            ui.WhenMenuOpens([&ui, text](MetaUi::Done done) {
                ui.Tell({"", text, "OK"}, std::move(done));
            });
        }
        session.Get<MenuLoader>().Load();
    };
    startUp.ForceRestart();
    ASSERT_TRUE(home.Wait<MainMenu>());
    auto& dialogs = home.Get<RootUI>().Dialogs();
    for (int message = 0; message < 2; ++message) {
        ASSERT_TRUE(dialogs.HasDialog());
        EXPECT_FALSE(home.Find<LightboxTutorialOverlay>());
        dialogs.CurrentDialog()->Close();
        home.Run(1);
    }
    EXPECT_TRUE(home.Find<LightboxTutorialOverlay>());
}

}  // namespace
}  // namespace grindle
