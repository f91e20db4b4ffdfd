#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/label.h"
#include "uikit/dialogs/qz_base_dialog.h"

namespace grindle {

// A message with as many buttons as its prototype has room for; those that nobody asks for are
// hidden. A click beside it closes it only when that was allowed.
class BasicDialog : public QZBaseDialog {
  public:
    Label* titleTxt = nullptr;
    Label* bodyTxt = nullptr;
    std::vector<Button*> buttons;

    void Populate(std::string_view title, std::string_view body);
    // Closes the dialog, and then runs the callback.
    void AddButton(std::string_view text, std::function<void()> callback = nullptr);
    void SetCloseOnBackgroundClick() { closeFromBackground_ = true; }
    void CloseFromBackground() override;

    void OnWake() override;

    static constexpr auto Fields() {
        using B = BasicDialog;
        return FieldsOf<&B::titleTxt, &B::bodyTxt, &B::buttons>(QZBaseDialog::Fields());
    }

  private:
    size_t used_ = 0;
    bool closeFromBackground_ = false;
};

}  // namespace grindle
