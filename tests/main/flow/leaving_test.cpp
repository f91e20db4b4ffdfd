// A match can be left whatever is shown just then, and nothing of it stays.
#include <gtest/gtest.h>

#include "engine/ui/graphics/graphic.h"
#include "gameui/root/root_ui.h"
#include "main/support/home.h"
#include "match/ending/round_ended_dialog.h"
#include "match/ending/round_ending_screen.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "match/lessons/control_tutorials.h"
#include "match/level_scene.h"
#include "match/runtime/level_runner.h"
#include "match/runtime/world_sceno_runner.h"
#include "simulation/core/world.h"
#include "worldview/replay/instant_replay_manager.h"

namespace grindle {
namespace {

// Takes a player into a match, waits for a certain moment, orders the main menu and checks that
// nothing but the menu remains. A Moment names a level and a condition, and Reach asks that
// condition until it holds, in a new match if need be. Player enters the levels by signal, without
// the menu's buttons, and holds the checks for the time afterwards. The same Player goes through
// all moments, each of them twice: once with the match running and once after its frames have
// failed to resume.
struct Player : Home {
    LevelScene& Enter(const char* level) {
        const auto* wanted = config.Game.Data().GetLevelById(level);
        Get<LoadLevelSignal>().Dispatch(LoginMode::Offline, {.levelTemplate = wanted}, nullptr);
        return *Wait<LevelScene>();
    }
    // The menu is put together there.
    bool SeesNothingBehindTheCover() {
        const Graphic* met = engine.ui.Find(glm::vec2(engine.stage.screen.size) * 0.5f, false);
        return met && met->Object().IsWithin(Ui().TransitionLayer()) && met->Alpha() == 1;
    }
    void ExpectMenuAlone(const char* moment) {
        EXPECT_TRUE(Wait<MainMenu>()) << moment;
        Run(2);
        const GameRootUI& ui = Get<RootUI>().GameUi();
        EXPECT_FALSE(Find<LevelScene>()) << moment;
        EXPECT_EQ(engine.time.Scale(), 1) << moment;
        EXPECT_FALSE(ui.InteractionLocked()) << moment;
        EXPECT_TRUE(ui.TransitionLayer().Children().empty()) << moment;
        EXPECT_TRUE(ui.BottomLayer().Children().empty()) << moment;
        EXPECT_EQ(ui.HudLayer().Children().size(), 1u) << moment;
    }
};

// The condition is asked again and again and may act on the match itself. Once it holds, another
// "later" seconds pass before the match is left. Without hasHero no hero is chosen for the player.
struct Moment {
    const char* name;
    const char* level;
    std::function<bool(Player&, LevelScene&)> hasCome;
    double later = 0;
    bool hasHero = true;
};

template <class T>
bool Shows(Player& player, LevelScene&) {
    return player.Find<T>();
}
template <class T>
bool ShowsInTheEnd(Player& player, LevelScene& match) {
    // Ends the match by hand after ten seconds of its own time, so that nobody has to win it
    // first. The second half keeps it from being ended again at the next question.
    if (match.World().Time() > 10 && !match.World().HasEnded()) match.World().End();
    return player.Find<T>();
}
bool Replays(Player&, LevelScene& match) {
    return match.Services().Get<InstantReplayManager>().CurrentReplay();
}

// Goes into a match and on to that moment, in another match when one ends before.
LevelScene* Reach(Player& player, const Moment& moment) {
    for (int matches = 0; matches < 5; ++matches) {
        LevelScene& match = player.Enter(moment.level);
        // Without this wish he would stay at the choice of a hero, which only the first moment is
        // after.
        if (moment.hasHero) match.Player().Want(*match.Player().Characters()[0]);
        bool hasCome = false;
        player.RunUntil(
            [&] {
                // Has to come before the condition, which would otherwise reach into a scene that
                // is gone. hasCome stays false here, so the outer loop enters another match.
                if (player.Find<LevelScene>() != &match) return true;
                // Assigns on purpose: the answer ends the waiting and is still known after it.
                return hasCome = moment.hasCome(player, match);
            },
            180);
        if (hasCome) return &match;
    }
    return nullptr;
}

TEST(Leaving, IsPossibleAtAnyMoment) {
    // Both replays have the same condition and differ only in the wait: with 0 seconds the match
    // is left as soon as the replay exists, with 2.5 seconds in the midst of it.
    const Moment moments[] = {
        {"while he chooses a hero", "clockworks", Shows<InGameChooseClassMenu>, 0.5, false},
        {"behind the cover of a replay", "scrapyard", Replays},
        {"in the middle of a replay", "last-stand", Replays, 2.5},
        {"in a lesson", "learn-zones", Shows<AimTutorial>, 1},
        {"while everything nearly stands still", "ring", ShowsInTheEnd<RoundEndedDialog>, 0.5},
        {"with the winners on their stage", "millpond", ShowsInTheEnd<RoundEndingScreen>, 2},
    };
    Player player;
    ASSERT_TRUE(player.Wait<MainMenu>());
    for (const Moment& moment : moments) {
        for (const bool isLost : {false, true}) {
            LevelScene* match = Reach(player, moment);
            ASSERT_TRUE(match) << moment.name;
            player.Run(moment.later);
            if (isLost) {
                match->Runner().OnFramesPaused();
                match->Runner().OnFramesResumeFailed(false);
                player.Run(1);
            }
            player.Get<LoadMainMenuSignal>().Dispatch();
            // The cover is looked at right after the match has gone, for that is when a gap
            // between match and menu would be seen.
            ASSERT_TRUE(player.RunUntil([&] { return !player.Find<LevelScene>(); }, 5));
            EXPECT_TRUE(player.SeesNothingBehindTheCover()) << moment.name;
            player.ExpectMenuAlone(moment.name);
        }
    }
}

}  // namespace
}  // namespace grindle
