#pragma once

#include "gameui/boxes/gacha_box_ui.h"
#include "gameui/dialogs/animated_closable_dialog.h"

namespace grindle {

// A box that was won, for as long as it takes to see it.
class GachaBoxRewardDialog : public AnimatedClosableDialog {
  public:
    GachaBoxUi* panel = nullptr;

    TaskletPtr Populate(const GachaBoxTemplate& box);

    static constexpr auto Fields() {
        return FieldsOf<&GachaBoxRewardDialog::panel>(AnimatedClosableDialog::Fields());
    }

  protected:
    void AnimationStart() override;
    float GetDurationSecs() const override;

  private:
    const GachaBoxTemplate* box_ = nullptr;
};

}  // namespace grindle
