#pragma once

#include "gameui/dialogs/base_dialog.h"

namespace grindle {

class NextMatchHandler;

// Covers the menu for as long as the player waits for the next match. Who closes it withdraws.
class NextMatchWaitingDialog : public BaseDialog {
  public:
    void CloseFromBackground() override {}
    void CloseFromEscKey() override { Close(); }

    void Inject(Container& scope) override;
    void OnUpdate() override;

  protected:
    void OnCloseStart() override;

  private:
    NextMatchHandler* handle_ = nullptr;
};

}  // namespace grindle
