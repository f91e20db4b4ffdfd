#include "gameui/dialogs/basic_dialog.h"

#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

// What a button does, kept on the button itself.
class BasicDialog::Answer : public Component, public ClickHandler {
  public:
    BasicDialog* dialog = nullptr;
    std::function<void()> callback;

    void OnClick(const PointerEvent&) override {
        if (dialog->IsClosed()) return;
        dialog->Close();
        if (callback) callback();
    }
};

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
    auto& answer = button.Add<Answer>();
    answer.dialog = this;
    answer.callback = std::move(callback);
    if (auto* label = button.FindFirst<Label>(SceneObject::Search::All)) label->SetText(text);
    button.SetActive(true);
}

void BasicDialog::CloseFromBackground() {
    if (closeFromBackground_) Close();
}

}  // namespace grindle
