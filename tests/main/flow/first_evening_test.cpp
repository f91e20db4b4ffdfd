// A player's first evening, with whole matches. Each leaves him with something to go on for.
#include <gtest/gtest.h>

#include <set>

#include "config/gameplay/entities.h"
#include "config/gameplay/levels.h"
#include "config/meta/cards.h"
#include "foundation/time/server_time.h"
#include "gameui/boxes/gacha_box_open_dialog.h"
#include "gameui/guidance/lightbox_tutorial_overlay.h"
#include "gameui/guidance/tutorial_tryptic_dialog.h"
#include "gameui/root/root_ui.h"
#include "gameui/trophies/next_win_ui.h"
#include "main/headless/scripted_player.h"
#include "main/support/home.h"
#include "match/level_scene.h"
#include "menus/arenas/main_arena_select_button.h"
#include "meta/arenas/next_win.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/purchase.h"
#include "net/match/matchmaking/match_player.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

// A player with his own folder and clock. ComeHome brings him to the arenas, Spend uses up what he
// has won, EnterMatch and PlayToTheEnd take him through a match, and the waiting methods move the
// time on. Boxes and upgrades are counted on the way for the test to judge.
struct Evening {
    // The server time is shared by the whole process, so the minutes added here are taken back for
    // the tests that follow.
    ~Evening() { ServerTime::Instance().AddDebugMinutes(-minutes); }

    // Time has to be moved through this method, or the destructor would not know how much to take
    // back.
    void Wait(int more) {
        ServerTime::Instance().AddDebugMinutes(more);
        minutes += more;
    }
    // Waits for the next maps, so that he misses none because the test itself takes a while.
    void WaitForFreshMaps() {
        // With 40 seconds left before the maps change, one more minute leads past the change, and
        // the evening starts with nearly the whole period ahead.
        const PlayerProfile& profile = home.Profile();
        const auto left = [&] {
            return profile.Arenas.Sequencer().GetTimeToNextArenaChange(profile.NowMs());
        };
        while (left() < std::chrono::minutes(1)) Wait(1);
        // The starting point from which the five-minute steps are counted.
        nextMatch = profile.NowMs();
    }
    // He plays every five minutes, however long the test takes for a match.
    void WaitForTheNextMatch() {
        // Counts from the last planned time and not from now, so delays do not add up. If a match
        // took two minutes, about three are added; if it took more than five, none are.
        nextMatch += std::chrono::milliseconds(std::chrono::minutes(5)).count();
        while (home.Profile().NowMs() < nextMatch) Wait(1);
    }

    // Goes on until he stands before the arenas and nothing is in front of them.
    bool ComeHome() {
        // At most 400 rounds of half a second, 200 seconds in all; after that it returns false.
        for (int i = 0; i < 400; ++i) {
            home.Run(0.5);
            auto* menu = home.Find<MainMenu>();
            if (!menu) continue;
            RootUI& ui = home.Get<RootUI>();
            // Comes before the other cases, since a lightbox in front takes the input and nothing
            // behind it could be pressed.
            auto* lightbox = home.Find<LightboxTutorialOverlay>();
            if (lightbox && lightbox->IsInFront()) {
                // Pressing here would start a match. Standing before that button is just what this
                // method is for, so it stops.
                if (PointsAtPlay(*lightbox)) return true;
                home.Press(*lightbox->clickableButton);
            } else if (auto* box = home.Find<GachaBoxOpenDialog>()) {
                // The same box is met in several rounds while it is being opened, and counts once.
                if (box != lastBox.Get()) ++boxes;
                lastBox = box;
                home.Press(*box);
            } else if (ui.Dialogs().HasDialog() || ui.Transitions().Transitioning()) {
                continue;  // it plays by itself
            } else if (home.Find<MainArenaSelectButton>()) {
                return true;
            } else {
                menu->Goto(MenuPlace::Arenas, {});
            }
        }
        return false;
    }

    // Compares places on the screen, because the lightbox has a button of its own over the one it
    // points at. Middles less than 5 apart count as the same place.
    bool PointsAtPlay(const LightboxTutorialOverlay& lightbox) {
        const auto* arena = home.Find<MainArenaSelectButton>();
        return arena && glm::distance(Home::MiddleOf(*lightbox.clickableButton),
                                      Home::MiddleOf(*arena->Button)) < 5;
    }

    // Buys and opens things with what he has won.
    void Spend() {
        std::vector<MainArenaSelectButton*> arenas;
        home.Find<MainMenu>()->Object().FindAll(arenas);
        for (MainArenaSelectButton* arena : arenas) {
            for (ButtonSymbol* button : {arena->OpenChestButon, arena->UnlockButon}) {
                if (!button->Object().Active()) continue;
                home.Press(*button);
                ComeHome();
                // Opening something can change the menu, so the pointers collected above are
                // dropped and the search starts afresh. It ends when no such button is active any
                // more.
                return Spend();
            }
        }
        for (const auto& card : home.Profile().Config().characterCards) {
            // Simply tries every card of the configuration. A purchase that is not possible
            // returns false and changes no count, and each card rises by one level at most per
            // visit.
            if (TryPurchase(home.Profile(), home.Profile().CharacterCards.Upgrade(*card))) {
                ++upgrades;
            }
        }
    }

    LevelScene* EnterMatch() {
        std::vector<MainArenaSelectButton*> arenas;
        home.Find<MainMenu>()->Object().FindAll(arenas);
        for (const MainArenaSelectButton* arena : arenas) {
            // Presses the arena that is marked as the current one.
            if (arena->currentArenaHolder->Active()) home.Press(*arena->Button);
        }
        LevelScene* match = nullptr;
        // Looks for the match for up to 20 seconds, closing an explanation that comes first. Null
        // means that no match began.
        for (int i = 0; i < 40 && !(match = home.Find<LevelScene>()); ++i) {
            home.Run(0.5);
            const auto* words = home.Find<TutorialTrypticDialog>();
            if (words && words->closeBtn) home.Press(*words->closeBtn);
        }
        return match;
    }

    void PlayToTheEnd(LevelScene& match) {
        const WorldPlayerTO profile = home.Get<IMatchPlayer>().CreateWorldPlayerTO(nullptr);
        ScriptedPlayer hero(match.World(), profile);
        for (int frame = 0; !match.World().HasEnded();) {
            home.Frame();
            const int now = match.World().Frame();
            // The world does not have to advance with each frame of the game. The hero acts once
            // per world frame: for 7, 7, 8 he steps at the first 7 and at the 8.
            if (std::exchange(frame, now) != now) hero.Step();
        }
    }

    // Declared before the game, so that the folder is still there while the game is being
    // destroyed.
    const TemporaryFolder folder;
    Home home{folder.Path()};
    int minutes = 0;
    // In milliseconds, on the same clock as NowMs().
    int64_t nextMatch = 0;
    int boxes = 0;  // whoever has opened them: he, or a lightbox
    // Weak, so that remembering a box does not keep it alive.
    Weak<GachaBoxOpenDialog> lastBox;
    int upgrades = 0;
};

// Plays twelve matches at five-minute intervals and spends the winnings between them. After each
// one the menu must name a hero that he does not have yet, and the evening as a whole must have
// brought several maps, boxes and an upgrade.
TEST(FirstEvening, EachMatchLeavesSomethingToGoOnFor) {
    const CapturedLog log;
    Evening evening;
    Home& home = evening.home;
    ASSERT_TRUE(home.Wait<LevelScene>());
    home.Run(12);
    home.Find<LevelScene>()->World().End();
    evening.WaitForFreshMaps();
    std::set<std::string> maps;
    // Raised further down and for real matches only; a lesson goes round the loop without
    // counting.
    for (int matches = 0; matches < 12;) {
        ASSERT_TRUE(evening.ComeHome()) << matches;
        evening.Spend();
        // Spending can leave something open in front of the arenas, so he comes home once more
        // before he enters a match.
        ASSERT_TRUE(evening.ComeHome()) << matches;
        LevelScene* match = evening.EnterMatch();
        ASSERT_TRUE(match) << matches;
        // A copy, because the name is still printed after the match has gone.
        const std::string level = match->World().Setup.Level.id;
        if (level.starts_with("learn-")) {  // before the first match of its kind
            home.Run(12);
            match->World().End();
            continue;
        }
        maps.insert(level);
        ++matches;
        evening.PlayToTheEnd(*match);
        evening.WaitForTheNextMatch();

        ASSERT_TRUE(evening.ComeHome()) << matches;
        const std::string text =
            home.Find<MainMenu>()->Object().FindFirst<NextWinUi>()->text->Text();
        // Works out the next win from the profile independently of the menu, so that the text can
        // be held against it.
        const NextWin next = FindNextWin(home.Profile(), home.Profile().Monies.Trophies());
        ASSERT_TRUE(next.Hero) << matches;
        EXPECT_FALSE(home.Profile().CharacterCards.FindACardForEntity(*next.Hero));
        EXPECT_NE(text.find(next.Hero->name), text.npos) << text;
        // With one trophy left or none, the text need not contain the number.
        if (next.TrophiesLeft > 1) {
            EXPECT_NE(text.find(std::to_string(next.TrophiesLeft)), text.npos) << text;
        }
        std::cout << matches << " " << level << ": " << text << std::endl;
    }
    // Twelve matches at five-minute intervals span about an hour, in which exactly five different
    // maps have to come up.
    EXPECT_EQ(maps.size(), 5u);
    EXPECT_GE(evening.boxes, 2);
    EXPECT_GE(evening.upgrades, 1);
    std::cout << evening.boxes << " boxes, " << evening.upgrades << " upgrades" << std::endl;
}

}  // namespace
}  // namespace grindle
