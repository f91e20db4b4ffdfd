#pragma once

#include <functional>

#include "engine/ui/graphics/label.h"
#include "gameui/dialogs/base_dialog.h"
#include "gameui/symbols/currency_symbol.h"

namespace grindle {

// Offers the money that the player lacks for premium money. Whoever asks does the buying.
class ConvertFromPremiumDialog : public BaseDialog {
  public:
    CurrencySymbol* fromCurrencySym = nullptr;  // what is missing
    CurrencySymbol* toCurrencySym = nullptr;    // and its price
    ButtonSymbol* buySym = nullptr;
    Label* notEnoughTxt = nullptr;
    Label* buyXAmountTxt = nullptr;
    ButtonSymbol* cancelBtnArea = nullptr;

    // The answer comes once, and after the dialog has begun to go.
    using Answer = std::function<void(bool accepted)>;
    void Populate(const CurrencyTemplate& currency, int missing, int premiumPrice, Answer answer);

    void OnStart() override;

    static constexpr auto Fields() {
        using C = ConvertFromPremiumDialog;
        return FieldsOf<&C::fromCurrencySym, &C::toCurrencySym, &C::buySym, &C::notEnoughTxt,
                        &C::buyXAmountTxt, &C::cancelBtnArea>(BaseDialog::Fields());
    }

  protected:
    void OnCloseStart() override { Tell(false); }

  private:
    void BuyClicked(ButtonSymbol&);
    void Tell(bool accepted);

    Answer answer_;
};

}  // namespace grindle
