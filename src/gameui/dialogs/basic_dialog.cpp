/*
 * Fills a message dialog and routes its buttons and background clicks. OnWake hides the
 * prototype's buttons, and AddButton then uses them up in order, keeping callbacks_ parallel to
 * buttons, so that the position of a pressed button finds its callback.
 */
#include "gameui/dialogs/basic_dialog.h"

#include <algorithm>

#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/controls/struck_button.h"

namespace grindle {

void BasicDialog::OnWake() {
    BaseDialog::OnWake();
    SetAllActive(false, buttons);
}

void BasicDialog::Populate(std::string_view title, std::string_view body) {
    const auto fill = [](Label* label, std::string_view text) {
        if (!label) return;
        label->SetText(text);
        label->Object().SetActive(!text.empty());  // an empty text leaves no gap
    };
    fill(titleTxt, title);
    fill(bodyTxt, body);
}

void BasicDialog::AddButton(std::string_view text, std::function<void()> callback,
                            ButtonRole role) {
    // The number of callbacks is the index of the next free button; with all in use, a further
    // request is dropped.
    if (callbacks_.size() >= buttons.size()) return;
    ButtonSymbol& button = *buttons[callbacks_.size()];
    Paint(button, role);
    callbacks_.push_back(std::move(callback));
    // Runs from the second button on and looks at the earlier ones again: a lone "OK" without a
    // callback keeps its colour, and turns into a refusal once "Buy" joins it.
    for (size_t i = 0; callbacks_.size() > 1 && i < callbacks_.size(); ++i) {
        if (!callbacks_[i]) Paint(*buttons[i], ButtonRole::Refusal);
    }
    button.Object().SetActive(true);
    button.SetText(text);
    button.Clicked.Add(Bind<&BasicDialog::OnButtonClicked>(this));
}

void BasicDialog::Paint(const ButtonSymbol& button, ButtonRole role) const {
    if (role == ButtonRole::Leaving) button.Object().Add<OnlyByHand>();
    if (role == ButtonRole::Answer) return;
    auto* picture = button.Object().Get<Graphic>();
    if (picture) picture->SetColour(role == ButtonRole::Refusal ? refusal : leaving);
}

void BasicDialog::OnButtonClicked(ButtonSymbol& button) {
    const auto index = std::find(buttons.begin(), buttons.end(), &button) - buttons.begin();
    // A copy, so that the callback can still run after Close, whatever becomes of the dialog.
    const auto callback = callbacks_[static_cast<size_t>(index)];
    Close();
    if (callback) callback();
}

void BasicDialog::SetBackgroundClickedCallback(std::function<void()> callback) {
    backgroundClicked_ = std::move(callback);
}

void BasicDialog::CloseFromBackground() {
    if (backgroundClicked_) {
        backgroundClicked_();
    } else if (!closeFromBackground_) {
        return;
    }
    Close();
}

}  // namespace grindle
