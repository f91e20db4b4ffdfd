/*
 * Tests the queue of dialogs: which one is shown as others open and close, and which events are
 * told. Open creates a dialog and hands it to the queue, and a listener writes down each event as
 * a word, so that one string shows both their order and their number.
 */
#include "uikit/dialogs/qz_ui_dialogs.h"

#include "uikit/root_fixture.h"

namespace grindle {
namespace {

class DialogsTest : public RootUiTest {
  protected:
    struct Listener : Live {
        std::string heard;
        void OnFirst() { heard += "first "; }
        void OnClosed() { heard += "closed "; }
        void OnLast() { heard += "last "; }
    };
    DialogsTest() {
        dialogs.FirstDialogOpened.Add(Bind<&Listener::OnFirst>(&listener));
        dialogs.DialogClosed.Add(Bind<&Listener::OnClosed>(&listener));
        dialogs.LastDialogClosed.Add(Bind<&Listener::OnLast>(&listener));
    }
    QZBaseDialog& Open(QueueBehaviours behaviour) {
        SceneObject& object = engine.Create("dialog");
        auto& dialog = object.Add<QZBaseDialog>();
        // Set before the dialog is added, as it decides whether the one that is open now gets
        // hidden.
        dialog.QueueBehaviour = behaviour;
        dialogs.AddDialog(object);
        return dialog;
    }

    Listener listener;
    QZUIDialogs& dialogs = root->Dialogs();
};

TEST_F(DialogsTest, TheOneBelowComesBackWhenTheOneOnTopCloses) {
    QZBaseDialog& below = Open(QueueBehaviours::QueueHideCurrent);
    QZBaseDialog& top = Open(QueueBehaviours::QueueHideCurrent);
    EXPECT_FALSE(below.Object().Active());
    top.Close();
    // The one below is looked at after a frame, when the closing has taken effect.
    engine.RunFrame(0.02);
    EXPECT_TRUE(below.Object().Active());
    EXPECT_EQ(dialogs.CurrentDialog(), &below);
    // No "last" yet, since one dialog is still open.
    EXPECT_EQ(listener.heard, "first closed ");
    QZBaseDialog& beside = Open(QueueBehaviours::QueueShowCurrent);
    EXPECT_TRUE(below.Object().Active());
    beside.Close();
    below.Close();
    engine.RunFrame(0.02);
    EXPECT_FALSE(dialogs.HasDialog());
    // Both close before the same frame. Each is told, and "last" comes once, at the end.
    EXPECT_EQ(listener.heard, "first closed closed last ");
}

TEST_F(DialogsTest, AllCloseAtOnceAndADestroyedOneIsPassedOver) {
    Open(QueueBehaviours::QueueHideCurrent);
    SceneObject& gone = Open(QueueBehaviours::QueueHideCurrent).Object();
    Open(QueueBehaviours::QueueHideCurrent);
    // Destroyed behind the back of the queue, from between two others.
    gone.DestroyNow();
    dialogs.CloseAllDialogs();
    engine.RunFrame(0.02);
    // Closing all is told as a single "closed", however many dialogs there were.
    EXPECT_EQ(listener.heard, "first closed last ");
    EXPECT_TRUE(root->DialogLayer().Children().empty());
}

}  // namespace
}  // namespace grindle
