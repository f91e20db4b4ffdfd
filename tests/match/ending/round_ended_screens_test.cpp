/*
 * Checks the end of a round: the text that counts down, screens that go faster under a finger, and
 * a camera that keeps the winners in the window. For the speed, RoundEndedFastForward is given the
 * object of a screen whose routine counts its own waits.
 */
#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "match/ending/next_round_text.h"
#include "match/ending/round_ended_screen_base.h"
#include "worldview/stage/round_end_characters.h"

namespace grindle {
namespace {

TEST(RoundEndedScreens, CountDownInWholeSeconds) {
    // The gap is rounded up: 1.2 and 2 both read as two seconds, 1 as one, and no gap gives an
    // empty text.
    EXPECT_EQ(GetNextRoundInTimeString(11.2, 10), GetNextRoundInTimeString(12, 10));
    EXPECT_NE(GetNextRoundInTimeString(11.2, 10), GetNextRoundInTimeString(11, 10));
    EXPECT_EQ(GetNextRoundInTimeString(10, 10), "");
}

// A screen that tells one thing every two seconds.
class SlowScreen : public RoundEndedScreenBase {
  public:
    int told = 0;
    void OnStart() override { StartRoutine(Tell()); }

  private:
    Routine Tell() {
        while (true) {
            co_await Wait(2);
            ++told;
        }
    }
};

TEST(RoundEndedScreens, GoFasterWhileAFingerIsDown) {
    Engine engine;
    auto& screen = engine.Create("screen").Add<SlowScreen>();
    engine.Create("forward").Add<RoundEndedFastForward>().setTimeScaleGO = &screen.Object();
    const auto run = [&](double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.1) engine.RunFrame(0.1);
    };
    run(2.2);
    EXPECT_EQ(screen.told, 1);
    const auto finger = [&](WindowEvent::Kind kind) {
        engine.input.incoming = {{kind, {}, WindowEvent::kFirstFinger}};
    };
    finger(WindowEvent::Kind::PointerDown);
    // About 1.8 s of the begun wait are left at the old pace. The other 2.4 s hold at most six
    // short waits, so the count is 8 at best, and less where waits end between frames.
    run(4.2);  // the wait that had begun, and then waits of 0.4 s
    EXPECT_NEAR(screen.told, 7, 1);
    finger(WindowEvent::Kind::PointerUp);
    const int before = screen.told;
    run(4.2);
    EXPECT_NEAR(screen.told - before, 2, 1);
}

TEST(RoundEndedScreens, ShowAllWinnersInAnyWindow) {
    SceneObject stage("stage");
    Camera& camera = stage.Add<Camera>();
    camera.lens.fieldOfView = 36;
    stage.Add<RoundEndCharacters>().cam = &camera;
    Engine engine;
    // This is the camera of the instantiated copy, not the one set up above.
    const Camera& eye = *engine.Instantiate(stage).Get<Camera>();
    for (const glm::ivec2 size : {glm::ivec2(1280, 720), glm::ivec2(600, 1000)}) {
        engine.stage.screen.size = size;
        engine.RunFrame(0.1);
        EXPECT_GT(eye.GetView().ToScreen({-2.5f, 0, 8.7f}).x, 0) << size.x;
    }
}

}  // namespace
}  // namespace grindle
