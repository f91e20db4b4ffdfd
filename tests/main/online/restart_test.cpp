// Whatever is under way when a session or a match ends: none of it goes on, and nothing stays.
#include <gtest/gtest.h>

#include "app/macros/macros_runner.h"
#include "app/signals/pause_resume_or_restart_signal.h"
#include "app/signals/screen_changed_signal.h"
#include "engine/tweens/value_tween.h"
#include "main/support/online_game.h"
#include "main/services/bramble_comms.h"
#include "match/runtime/next_match_handler.h"
#include "net/backend/game/game_service.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

class Leftovers : public testing::Test {
  protected:
    Leftovers() { game.speed = 10; }

    // Something in the menu comes and goes, on a busy machine later, but nothing gathers.
    void Compare(int round) {
        constexpr size_t kComesAndGoes = 7;
        game.Run(0.2);
        for (int frame = 0; frame < 60; ++frame) game.Frame();
        if (round == 2) second_ = Count();
        if (round <= 2) return;
        game.RunUntil([&] { return Count() <= second_ + kComesAndGoes; }, 5);
        EXPECT_LE(Count(), second_ + kComesAndGoes) << round;
    }

    // Counts components, and who listens to what outlives a session.
    size_t Count() {
        std::vector<Component*> all;
        const Scenes& scenes = game.engine.scenes;
        for (Scene* scene : {&game.engine.scenes.Current(), &game.engine.scenes.Lasting()}) {
            for (const SceneObject* object : scene->Objects()) {
                object->FindAll(all, SceneObject::Search::All);
            }
        }
        Container& app = *game.scopes.App();
        const size_t listeners = game.engine.application.Paused.Listeners().size() +
                                 scenes.Unloaded.Listeners().size() +
                                 app.Get<PauseResumeOrRestartSignal>().Listeners().size() +
                                 app.Get<ScreenChangedSignal>().Listeners().size() +
                                 app.Get<RestartSignal>().Listeners().size() +
                                 game.config.Game.ConfigChanged.Listeners().size();
        return all.size() + 100 * listeners;
    }
    const CapturedLog log;
    TestServices services;
    OnlineGame game{services};

  private:
    size_t second_ = 0;
};

TEST_F(Leftovers, NothingOfASessionOutlivesIt) {
    ASSERT_TRUE(game.ReachMenu());
    int called = 0;
    for (int round = 1; round <= 10; ++round) {
        ASSERT_TRUE(game.ReachMenu()) << round;
        Compare(round);

        services.switches.Set("gameservice=slow:0.3");
        services.switches.Set("files=slow:0.3");
        const std::weak_ptr<Container> session = game.scopes.Session();
        const auto mark = [&called]() -> Routine {
            ++called;
            co_return;
        };
        auto& macros = game.Get<MacrosRunner>();
        macros.Register("mark", [mark](MacrosRunner::Arguments) { return mark(); });
        macros.Execute({"wait:0.05", "mark"});
        struct Sync : SyncCommand {
            explicit Sync(int& called) : called(called) {}
            void HandleResponse(SyncResp*) override { ++called; }
            int& called;
        };
        game.Get<GameService>().Execute(std::make_shared<Sync>(called));
        const auto file =
            std::make_shared<GameWebService::Request>(services.web.Url() + "/files/game");
        const auto download = [](GameWebService* web, auto request, int* calls) -> Routine {
            co_await web->SendRequest(request);
            ++*calls;
        };
        game.Get<ITaskletRunner>().StartTasklet(
            download(&game.Get<GameWebService>(), file, &called));
        auto& menu = *game.Find<MainMenu>();
        const Property<float> value{&menu, [] { return 0.0f; },
                                    [&](float) { called += called > 0; }};
        game.engine.tweens.Start(To(value, 1.0f, {.seconds = 60}));
        game.Get<LoadLevelSignal>().Dispatch(
            LoginMode::Offline,
            {.levelTemplate = game.config.Game.Data().GetLevelById("scrapyard")}, nullptr);
        for (int frame = 0; frame < round; ++frame) game.Frame();  // further on each time

        game.scopes.App()->Get<RestartSignal>().Dispatch();
        called = 0;
        game.Frame();
        game.Frame();
        EXPECT_TRUE(session.expired()) << round;
        EXPECT_FALSE(game.Find<MainMenu>()) << round;
        game.Run(0.5);
        EXPECT_EQ(called, 0) << round;
        services.switches = {};
    }
}

TEST_F(Leftovers, NothingOfAMatchStaysInTheMenu) {
    ASSERT_TRUE(game.ReachMenu());
    for (int match = 1; match <= 20; ++match) {
        ASSERT_TRUE(game.ReachMenu()) << match;
        Compare(match);
        game.Get<LoadLevelSignal>().Dispatch(
            LoginMode::Offline,
            {.levelTemplate = game.config.Game.Data().GetLevelById("scrapyard")}, nullptr);
        ASSERT_TRUE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; })) << match;
        game.Run(0.3);
        game.Get<NextMatchHandler>().UserExitedMatch();
        game.Get<LoadMainMenuSignal>().Dispatch();
        game.RunUntil([&] { return !game.Find<LevelScene>(); });
    }
}

}  // namespace
}  // namespace grindle
