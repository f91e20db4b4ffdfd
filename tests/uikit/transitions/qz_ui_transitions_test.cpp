/*
 * Shows transitions, lets go of their locks and follows the state, the input lock and the layer's
 * children as time passes. A transition fades in, stays while a lock on it is held, and fades out
 * after the last release.
 */
#include "uikit/transitions/qz_ui_transitions.h"

#include "uikit/root_fixture.h"

namespace grindle {
namespace {

using State = QZUITranstionState;

class TransitionsTest : public RootUiTest {
  protected:
    QZUITransitions& transitions = root->Transitions();
};

TEST_F(TransitionsTest, OneStaysWhileAnybodyHoldsItAndThenFades) {
    const QZUITransitionLockPtr one = transitions.Show();
    const QZUITransitionLockPtr other = transitions.Show("another name");
    int fadedIn = 0;
    one->fadedIn = other->fadedIn = [&] { ++fadedIn; };
    EXPECT_TRUE(root->InteractionLocked());
    Run(0.6);
    EXPECT_EQ(fadedIn, 2) << "both hold the same one";
    one->Release();
    Run(0.3);
    EXPECT_EQ(transitions.State(), State::FadedIn);
    other->Release();
    // The fade does not begin with the release itself: the next test comes back one frame later
    // and still finds the old transition in place.
    Run(0.2);
    EXPECT_EQ(transitions.State(), State::FadingOut);
    EXPECT_TRUE(root->InteractionLocked());
    Run(0.8);
    EXPECT_FALSE(root->InteractionLocked());
    EXPECT_TRUE(other->FadedOut());
    EXPECT_TRUE(root->TransitionLayer().Children().empty());
}

TEST_F(TransitionsTest, WhoComesBackInTimeKeepsItAndWhoComesLateGetsANewOne) {
    QZUITransitionLockPtr lock = transitions.Show();
    Run(0.6);
    lock->Release();
    engine.RunFrame(0.02);
    lock = transitions.Show();
    Run(0.3);
    EXPECT_EQ(transitions.State(), State::FadedIn);
    lock->Release();
    // By now the old one is fading out and cannot be taken up again, so the next Show adds a
    // second child beside it.
    Run(0.3);
    lock = transitions.Show();
    EXPECT_EQ(root->TransitionLayer().Children().size(), 2u);
    EXPECT_EQ(transitions.State(), State::FadingIn);
}

TEST_F(TransitionsTest, OneThatIsDestroyedEarlyLetsTheInputThroughAgain) {
    const QZUITransitionLockPtr lock = transitions.Show();
    root->TransitionLayer().Children()[0]->Destroy();
    Run(0.1);
    EXPECT_FALSE(root->InteractionLocked());
    // The lock reports the fade as done although it was cut short, so whoever waits for it can go
    // on.
    EXPECT_TRUE(lock->FadedIn());
}

}  // namespace
}  // namespace grindle
