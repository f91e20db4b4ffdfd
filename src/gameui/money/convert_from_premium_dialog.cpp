/*
 * Shows what is missing and its price in premium money, and passes the player's choice to a
 * callback. Populate stores the callback, and buying or closing uses it up. Whichever comes first
 * empties answer_, so the other finds nothing to call.
 */
#include "gameui/money/convert_from_premium_dialog.h"

#include "app/config/game_config_handle.h"
#include "config/meta/levelling.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"

namespace grindle {

void ConvertFromPremiumDialog::OnStart() {
    BaseDialog::OnStart();
    if (buySym) buySym->Clicked.Add(Bind<&ConvertFromPremiumDialog::BuyClicked>(this));
    if (!cancelBtnArea) return;
    cancelBtnArea->Clicked.Add(Bind<&ConvertFromPremiumDialog::OnCloseButtonClicked>(this));
}

void ConvertFromPremiumDialog::Populate(const CurrencyTemplate& currency, int missing,
                                        int premiumPrice, Answer answer) {
    // An earlier answer that is still waiting is replaced without being called.
    answer_ = std::move(answer);
    const CurrencyTemplate* premium = OrDefault(gameConfig_->Data().metaConfig).premiumCurrency();
    if (notEnoughTxt) {
        notEnoughTxt->SetText(QZLang::Tran("not-enough", {{"currency", currency.name}}));
    }
    if (buyXAmountTxt) {
        buyXAmountTxt->SetText(QZLang::Tran(
            "buy-missing", {{"amount", AddCommasToInt(missing)}, {"currency", currency.name}}));
    }
    if (fromCurrencySym) fromCurrencySym->Set(&currency, missing);
    if (toCurrencySym) toCurrencySym->Set(premium, premiumPrice);
}

void ConvertFromPremiumDialog::BuyClicked(ButtonSymbol&) {
    // Taken out before Close, because OnCloseStart tells a refusal to whatever answer_ still
    // holds, and a purchase would then be reported as declined.
    const Answer answer = std::exchange(answer_, nullptr);
    Close();
    if (answer) answer(true);
}

void ConvertFromPremiumDialog::Tell(bool accepted) {
    if (const Answer answer = std::exchange(answer_, nullptr)) answer(accepted);
}

}  // namespace grindle
