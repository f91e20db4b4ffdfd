/*
 * Shows the error dialog on the engine itself and clicks it with raw pointer events. Because the
 * clicks pass through the input system, a lock or a cover that also held for this dialog would
 * make the test fail. The fixture counts restarts and records opened links, the two effects of a
 * click that are checked.
 */
#include "gameui/dialogs/error_dialog.h"

#include "engine/services/device.h"
#include "engine/ui/events/event_system.h"
#include "gameui/support/game_ui_test.h"
#include "uikit/symbols/texts_symbol.h"

namespace grindle {
namespace {

class ErrorDialogTest : public GameUiTest {
  protected:
    ErrorDialog& Show(const ErrorDialog::Message& message) {
        return *ErrorDialog::Show(engine, prototypes, device, message, [this] { ++restarts; });
    }
    void ClickMiddleOf(const Component& part) {
        const glm::vec2 middle = part.Object().transform.Position();
        // Down comes first and up one frame later, which together make a click.
        for (const auto kind : {WindowEvent::Kind::PointerDown, WindowEvent::Kind::PointerUp}) {
            engine.input.incoming.push_back({.kind = kind, .position = middle});
            engine.RunFrame(0.02);
        }
    }
    RecordedDevice device;
    int restarts = 0;
};

TEST_F(ErrorDialogTest, ItsButtonWorksOverCoversAndWithLockedInput) {
    // Both obstacles are held while the dialog is clicked: locked input and a cover over the
    // screens.
    const auto lock = ui->GameUi().LockInteraction();
    const QZUITransitionLockPtr cover = ui->Transitions().Show();
    Run(0.6);
    ErrorDialog& dialog = Show({.text = "Broken", .actionUrl = "https://example.org/help"});
    engine.RunFrame(0.02);
    ClickMiddleOf(*dialog.closeBtn);
    EXPECT_EQ(restarts, 1);
    EXPECT_EQ(device.links, std::vector<std::string>{"https://example.org/help"});
    // The screens below are as they were: still locked, and then not any more.
    EXPECT_TRUE(ui->GameUi().InteractionLocked());
    lock->Release();
    cover->Release();
    Run(1);
    EXPECT_FALSE(ui->GameUi().InteractionLocked());
    std::vector<EventSystem*> systems;
    for (const SceneObject* object : engine.scenes.Lasting().Objects()) object->FindAll(systems);
    for (const SceneObject* object : engine.scenes.Current().Objects()) object->FindAll(systems);
    // Both scenes are searched, as a second event system could have been left in either.
    EXPECT_EQ(systems.size(), 1u);
}

TEST_F(ErrorDialogTest, TheButtonSaysWhereItLeads) {
    const struct {
        ErrorDialog::Message message;
        const char* button;
    } kCases[] = {
        {{}, "Try again"},
        {{.restartOnError = false}, "Continue"},
        {{.actionUrl = "https://example.org"}, "Continue"},
        {{.btnText = "Update", .actionUrl = "https://example.org"}, "Update"},
        {{.actionUrl = "file:///etc/passwd"}, "Continue"},
    };
    // btnText goes first; otherwise an address or restartOnError = false turns Try again into
    // Continue.
    for (const auto& [message, button] : kCases) {
        ErrorDialog& dialog = Show(message);
        EXPECT_EQ(dialog.closeBtn->GetTexts()->GetText(), button);
        engine.RunFrame(0.02);
        ClickMiddleOf(*dialog.closeBtn);
    }
    // The callback runs for all five, even without restartOnError, but of three addresses only the
    // https ones are opened.
    EXPECT_EQ(restarts, 5);
    EXPECT_EQ(device.links.size(), 2u);
}

}  // namespace
}  // namespace grindle
