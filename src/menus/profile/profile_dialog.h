#pragma once

#include "gameui/dialogs/base_dialog.h"

namespace grindle {

class AnalyticEventSignal;
class UserProfile;

// Who the player is, to himself and to others. When it closes, others hear of what has changed.
class ProfileDialog : public BaseDialog {
  public:
    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() { return BaseDialog::Fields(); }

  protected:
    void OnCloseStart() override;

  private:
    UserProfile* user_ = nullptr;
    AnalyticEventSignal* analytics_ = nullptr;
    std::string initialName_;
    uint32_t initialAvatar_ = 0;
};

}  // namespace grindle
