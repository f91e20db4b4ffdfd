#pragma once

#include "config/meta/rewards.h"
#include "gameui/dialogs/animated_closable_dialog.h"
#include "gameui/symbols/currency_symbol.h"

namespace grindle {

// Money that was won, for as long as it takes to see it.
class CurrencyRewardDialog : public AnimatedClosableDialog {
  public:
    CurrencySymbol* symbol = nullptr;
    float ShortestSecs = 0;  // however soon rewards may follow each other elsewhere

    TaskletPtr Populate(const Money& money);

    static constexpr auto Fields() {
        return FieldsOf<&CurrencyRewardDialog::symbol, &CurrencyRewardDialog::ShortestSecs>(
            AnimatedClosableDialog::Fields());
    }

  protected:
    void AnimationStart() override;
    float GetDurationSecs() const override;

  private:
    Money currency_;
};

}  // namespace grindle
