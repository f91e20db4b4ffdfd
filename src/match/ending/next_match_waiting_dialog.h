#pragma once

#include "gameui/dialogs/base_dialog.h"
#include "match/runtime/next_match_handler.h"

namespace grindle {

// Covers the menu for as long as the player waits for the next match. Who closes it withdraws. When
// nobody else waits any more it says so, and he can go on at once.
class NextMatchWaitingDialog : public BaseDialog {
  public:
    ButtonSymbol* nextButton = nullptr;
    std::vector<SceneObject*> togetherElements;
    std::vector<SceneObject*> aloneElements;

    void CloseFromBackground() override {}
    void CloseFromEscKey() override { Close(); }

    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using N = NextMatchWaitingDialog;
        return FieldsOf<&N::nextButton, &N::togetherElements, &N::aloneElements>(
            BaseDialog::Fields());
    }

  protected:
    void OnCloseStart() override;

  private:
    void OnNextClicked(ButtonSymbol&) { handle_->GotoNextLevelNow(); }

    NextMatchHandler* handle_ = nullptr;
};

}  // namespace grindle
