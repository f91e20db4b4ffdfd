#include <gtest/gtest.h>

#include "app/signals/scene_signals.h"
#include "app/watchers/app_pause_resume_restart_detection.h"
#include "main/support/online_game.h"
#include "support/captured_log.h"
#include "support/test_clock.h"

namespace grindle {
namespace {

// The match that has waited for the player is played on before.
TEST(Absence, OfHoursEndsInANewLogin) {
    const CapturedLog log;
    TestServices services;
    OnlineGame game(services);
    ASSERT_TRUE(game.ReachMenu());
    const auto reachMenuAgain = [&game] {
        ASSERT_TRUE(game.RunUntil(
            [&] { return game.scopes.HasSession() && game.Get<UserProfile>().IsLoaded(); }));
        game.FinishTutorial();  // or its hints would be in front
        ASSERT_TRUE(game.ReachMenu());
    };
    TestClock clock;
    clock.passed = SystemClock().SinceBoot();  // by which the player was last seen
    game.scopes.App()->Get<AppPauseResumeRestartDetection>().clock = &clock;
    const std::weak_ptr<Container> session = game.scopes.Session();
    const GameConfig& data = game.config.Game.Data();
    game.Get<LoadLevelSignal>().Dispatch(
        LoginMode::Offline, {.levelTemplate = data.GetLevelById("scrapyard")}, nullptr);
    ASSERT_TRUE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; }));
    game.engine.application.Paused.Dispatch(true);
    clock.passed += std::chrono::hours(2);
    game.engine.application.Paused.Dispatch(false);
    game.Run(2);
    EXPECT_TRUE(game.Find<LevelScene>());
    EXPECT_FALSE(session.expired());
    game.Get<LoadMainMenuSignal>().Dispatch();
    EXPECT_TRUE(game.RunUntil([&] { return session.expired(); }));
    reachMenuAgain();

    // The first touch after that does not find the new session old.
    const std::weak_ptr<Container> next = game.scopes.Session();
    const auto move = [&game] {
        game.engine.input.incoming.push_back({WindowEvent::Kind::PointerMove, {5, 5}});
        game.Run(1);
    };
    move();
    game.Run(2);
    EXPECT_FALSE(next.expired());

    // An absence counts in an open window, too.
    clock.passed += std::chrono::hours(2);
    game.Run(1);
    EXPECT_FALSE(next.expired()) << "nobody is there";
    move();
    EXPECT_TRUE(game.RunUntil([&] { return next.expired(); }));
    reachMenuAgain();

    // He plays on by a key, which would begin a match.
    const std::weak_ptr<Container> last = game.scopes.Session();
    const auto strike = [&game] {
        game.Hold(Key::Enter, true);
        game.Hold(Key::Enter, false);
        game.Run(1);
    };
    game.Run(1);
    clock.passed += std::chrono::hours(2);
    strike();
    EXPECT_TRUE(game.RunUntil([&] { return last.expired(); }, 5));
    reachMenuAgain();
    game.Run(1);
    strike();
    EXPECT_TRUE(game.RunUntil([&] { return !game.Find<MainMenu>(); }, 5)) << "he plays";
}

}  // namespace
}  // namespace grindle
