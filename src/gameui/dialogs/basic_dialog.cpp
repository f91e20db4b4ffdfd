#include "gameui/dialogs/basic_dialog.h"

#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/controls/click_action.h"

namespace grindle {

void BasicDialog::OnWake() {
    SetAllActive(false, buttons);
}

void BasicDialog::Populate(std::string_view title, std::string_view body) {
    if (titleTxt) titleTxt->SetText(title);
    if (bodyTxt) bodyTxt->SetText(body);
}

void BasicDialog::AddButton(std::string_view text, std::function<void()> callback) {
    if (used_ >= buttons.size()) return;
    SceneObject& button = buttons[used_++]->Object();
    button.Add<ClickAction>().action = [this, callback = std::move(callback)] {
        if (IsClosed()) return;
        Close();
        if (callback) callback();
    };
    if (auto* label = button.FindFirst<Label>(SceneObject::Search::All)) label->SetText(text);
    button.SetActive(true);
}

void BasicDialog::CloseFromBackground() {
    if (closeFromBackground_) Close();
}

}  // namespace grindle
