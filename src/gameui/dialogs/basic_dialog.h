#pragma once

#include <functional>

#include "engine/ui/graphics/label.h"
#include "gameui/dialogs/base_dialog.h"

namespace grindle {

// A message with as many buttons as its prototype has room for; those that nobody asks for are
// hidden. A click beside it, or the back key, closes it only when that was allowed.
class BasicDialog : public BaseDialog {
  public:
    Label* titleTxt = nullptr;
    Label* bodyTxt = nullptr;
    std::vector<ButtonSymbol*> buttons;
    // Colours of buttons that leave all as it is, and of those that leave what one is in.
    Colour refusal;
    Colour leaving;

    enum class ButtonRole { Answer, Refusal, Leaving };

    void Populate(std::string_view title, std::string_view body);
    // Closes the dialog, and then runs the callback. Beside another button, one without a callback
    // is a refusal.
    void AddButton(std::string_view text, std::function<void()> callback = nullptr,
                   ButtonRole role = ButtonRole::Answer);
    void SetCloseOnBackgroundClick() { closeFromBackground_ = true; }
    // Runs before a click beside the dialog closes it, which is allowed then.
    void SetBackgroundClickedCallback(std::function<void()> callback);
    void CloseFromBackground() override;

    void OnWake() override;

    static constexpr auto Fields() {
        using B = BasicDialog;
        return FieldsOf<&B::titleTxt, &B::bodyTxt, &B::buttons, &B::refusal, &B::leaving>(
            BaseDialog::Fields());
    }

  private:
    void OnButtonClicked(ButtonSymbol& button);
    void Paint(const ButtonSymbol& button, ButtonRole role) const;

    std::vector<std::function<void()>> callbacks_;  // callbacks of the used buttons
    std::function<void()> backgroundClicked_;
    bool closeFromBackground_ = false;
};

}  // namespace grindle
