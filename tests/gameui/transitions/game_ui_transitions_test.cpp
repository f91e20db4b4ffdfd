#include "gameui/transitions/game_ui_transitions.h"

#include "gameui/support/game_ui_test.h"
#include "gameui/transitions/game_ui_transition.h"

namespace grindle {
namespace {

class CoversTest : public GameUiTest {
  protected:
    // How much of the screen each cover hides, from the lowest up: "a100 b50".
    std::string Covers() const {
        std::vector<GameUITransition*> covers;
        ui->GameUi().TransitionLayer().FindAll(covers);
        std::string text;
        for (const GameUITransition* cover : covers) {
            text += cover->Object().name +
                    std::to_string(std::lround(cover->canvasGroup->alpha * 100)) + " ";
        }
        return text;
    }

    GameUiTransitions& covers = ui->Transitions();
    const std::string cover = R"({"UiRect": {}, "CanvasGroup": {}, "GameUITransition": {}})";
    const ScenoAsset* a = Add("a", cover);
    const ScenoAsset* b = Add("b", cover);
};

TEST_F(CoversTest, OneFollowsAnotherWithoutABareScreen) {
    QZUITransitionLockPtr first = covers.ShowTransitionable(a);
    Run(0.6);
    EXPECT_EQ(Covers(), "a100 ");
    const QZUITransitionLockPtr same = covers.ShowTransitionable(a);
    const QZUITransitionLockPtr second = covers.ShowTransitionable(b);
    first = nullptr;
    Run(0.2);
    EXPECT_TRUE(Covers().starts_with("a100 b")) << Covers();
    Run(0.5);
    EXPECT_EQ(Covers(), "b100 ");
    same->Release();
    Run(0.6);
    EXPECT_EQ(Covers(), "b100 ");
    second->Release();
    Run(0.8);
    EXPECT_EQ(Covers(), "");
    EXPECT_FALSE(ui->GameUi().InteractionLocked());
}

TEST_F(CoversTest, CoversAtOnceWhenThatIsAskedForBeforeItBegins) {
    covers.RegisterTransitionType(prototypes.Find("a"), "a");
    const QZUITransitionLockPtr lock = covers.Show("a");
    lock->FastForward();
    engine.RunFrame(0.02);
    EXPECT_EQ(Covers(), "a100 ");
    EXPECT_TRUE(lock->FadedIn());
}

TEST_F(CoversTest, WhileOneGoesTheNextComesBesideIt) {
    covers.ShowTransitionable(a)->Release();
    Run(0.3);
    const QZUITransitionLockPtr next = covers.ShowTransitionable(b);
    Run(1);
    EXPECT_EQ(Covers(), "b100 ");
}

TEST_F(CoversTest, LetGoOnTheWayInItOnlyFadesOut) {
    covers.RegisterTransitionType(prototypes.Find("a"), "a");
    QZUITransitionLockPtr lock = covers.Show("a");
    Run(0.2);
    lock = nullptr;
    Run(0.1);  // its last moment
    std::string last = Covers();
    while (!Covers().empty()) {
        EXPECT_LE(std::stoi(Covers().substr(1)), std::stoi(last.substr(1)));
        last = Covers();
        engine.RunFrame(0.02);
    }
    EXPECT_FALSE(ui->GameUi().InteractionLocked());
}

TEST_F(CoversTest, LetGoWhileOneFollowsAnotherTheScreenIsNotBareAtOnce) {
    QZUITransitionLockPtr first = covers.ShowTransitionable(a);
    Run(0.6);
    QZUITransitionLockPtr second = covers.ShowTransitionable(b);
    Run(0.1);
    first = second = nullptr;
    Run(0.15);
    EXPECT_TRUE(Covers().starts_with("b")) << Covers();
    EXPECT_GT(std::stoi(Covers().substr(1)), 80);
    Run(0.6);
    EXPECT_EQ(Covers(), "");
}

TEST_F(CoversTest, AQuickOneIsHardlySeenAtFirst) {
    const QZUITransitionLockPtr lock = covers.Show(RootUI::TRANSITION_QUICK);
    Run(0.3);
    EXPECT_EQ(Covers(), "quick10 ");
    lock->FastForward();
    EXPECT_EQ(Covers(), "quick100 ");
}

// The film lasts 3.6 seconds. One cover counts as shown at once, the other when the film is over.
TEST_F(CoversTest, AFilmIsSeenToItsEndAndABrokenOneCoversNothing) {
    for (const bool waits : {false, true}) {
        for (const bool isBroken : {false, true}) {
            const std::string film = isBroken ? "videos/none" : "videos/opening";
            const ScenoAsset* asset = Add(
                "film" + std::to_string(waits) + std::to_string(isBroken),
                R"({"extends": "ui/cover", "VideoUITransition": {"videoPlayer": "film", "clip": ")" +
                    film + R"(", "fadeInWaitsForVideo": )" + (waits ? "true" : "false") +
                    R"(}, "children": {"film": {"extends": "ui/cover", "UiImage": {}, "VideoPlayer": {}}}})");
            const QZUITransitionLockPtr lock = covers.ShowTransitionable(asset);
            Run(0.2);
            EXPECT_EQ(lock->FadedIn(), !waits || isBroken);
            lock->Release();
            Run(1);
            EXPECT_EQ(ui->GameUi().InteractionLocked(), !isBroken) << waits;
            Run(3);
            EXPECT_FALSE(ui->GameUi().InteractionLocked());
            EXPECT_EQ(log.Take().find("Video clip not found") != std::string::npos, isBroken);
        }
    }
}

}  // namespace
}  // namespace grindle
