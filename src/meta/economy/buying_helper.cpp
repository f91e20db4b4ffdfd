/*
 * Takes a purchase from the button to its answer: turns it down when a currency is full or the
 * goods cannot be had, makes sure that the price can be paid, then buys and saves. Buy hands the
 * question of money to CanAffordOrShowDialog, which answers at once, after a notice, or through
 * OfferConversion once the player has replied. An answer can therefore come long after the call
 * has returned. So the callbacks hold the helper weakly and ask again about what may have changed
 * while a dialog was open.
 */
#include "meta/economy/buying_helper.h"

#include "config/rules/money.h"
#include "engine/container/container.h"
#include "foundation/text/qz_lang.h"
#include "meta/economy/player_monies.h"
#include "meta/meta_ui.h"
#include "meta/profile/player_profile.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void BuyingHelper::Inject(Container& scope) {
    scope.Get(user_, ui_);
}

void BuyingHelper::Buy(Purchase purchase, Bought answer) {
    if (const auto* full = FindFullCurrency(user_->Profile, purchase.Gives)) {
        TellCapReached(*full);
        return answer(nullptr);
    }
    if (!purchase.CanBeHad()) return answer(nullptr);
    // Shared, because the payment callback and the offer check both need the same purchase after
    // Buy has returned.
    const auto wanted = std::make_shared<const Purchase>(std::move(purchase));
    const auto pay = [self = Weak(this), wanted,
                      answer = std::move(answer)](PurchaseResult result) {
        std::shared_ptr<RewardingGroup> rewards;
        // The rewards stay null when the helper is gone, the payment was cancelled or TryPurchase
        // gives none; the caller gets its answer in each of these cases.
        if (self && result == PurchaseResult::Success) {
            rewards = TryPurchase(self->user_->Profile, *wanted);
            if (rewards) self->user_->Save();
        }
        answer(std::move(rewards));
    };
    CanAffordOrShowDialog(wanted->Price, pay, [self = Weak(this), wanted] {
        return self && wanted->CanBeHad() && !FindFullCurrency(self->user_->Profile, wanted->Gives);
    });
}

void BuyingHelper::CanAffordOrShowDialog(const Money& price, Answer answer, IsOffered isOffered) {
    const PlayerMonies& monies = user_->Profile.Monies;
    if (monies.CanAfford(&price)) return answer(PurchaseResult::Success);
    const CurrencyTemplate& currency = *price.currency();
    // Only the gap has to be bought: with a price of 500 and 380 in hand, missing is 120.
    const int missing = price.amount - monies.Get(&currency);
    // Premium is what the other currencies are converted from, so a lack of it ends in Cancelled
    // and a notice instead of an offer to convert.
    if (&currency == monies.PremiumCurrency()) {
        answer(PurchaseResult::Cancelled);
        TellNotEnoughPremium(missing);
    } else if (currency.premiumConversion.empty()) {
        ui_->Tell({QZLang::Tran("buy-cant-afford-title", "Can't afford"),
                   QZLang::Tran("buy-cant-afford", {{"money", ToString(currency, missing)}},
                                "Need [money]"),
                   QZLang::Tran("button-continue", "Continue")},
                  [answer = std::move(answer)] { answer(PurchaseResult::Cancelled); });
    } else if (!monies.CanBuyCurrency(currency, missing)) {
        TellCapReached(currency);
        answer(PurchaseResult::Cancelled);
    } else {
        OfferConversion(currency, missing, std::move(answer), std::move(isOffered));
    }
}

void BuyingHelper::OfferConversion(const CurrencyTemplate& currency, int missing, Answer answer,
                                   IsOffered isOffered) {
    const int price = user_->Profile.Monies.GetPremiumConversion(currency, missing);
    const auto buy = [self = Weak(this), &currency, missing, price, answer,
                      isOffered = std::move(isOffered)](bool accepted) {
        if (!self || !accepted) return answer(PurchaseResult::Cancelled);
        // Asked only after the player has accepted, and before any premium is spent. An empty
        // isOffered skips the question.
        if (isOffered && !isOffered()) {
            answer(PurchaseResult::Cancelled);
            return self->TellGone();
        }
        PlayerMonies& monies = self->user_->Profile.Monies;
        // The balance is read anew, as it may have moved while the dialog was open: a price of 30
        // with 25 left makes lacking 5, and nothing is converted.
        const int lacking = price - monies.Get(monies.PremiumCurrency());
        if (lacking > 0 || !monies.CanBuyCurrency(currency, missing)) {
            answer(PurchaseResult::Cancelled);
            if (lacking > 0) self->TellNotEnoughPremium(lacking);
            return;
        }
        monies.ConvertFromPremium(&currency, missing);
        answer(PurchaseResult::Success);
    };
    ui_->ShowShortage({&currency, missing, price}, buy);
}

void BuyingHelper::TellNotEnoughPremium(int amount) {
    // There is no price to show and nothing to decide here, so the reply is dropped.
    ui_->ShowShortage({user_->Profile.Monies.PremiumCurrency(), amount}, [](bool) {});
}

void BuyingHelper::TellGone() {
    ui_->Tell({"", QZLang::Tran("buy-gone", "This offer has ended. You have paid nothing."),
               QZLang::Tran("button-continue", "Continue")});
}

void BuyingHelper::TellCapReached(const CurrencyTemplate& currency) {
    ui_->Tell({QZLang::Tran("buy-cap-reached-title", "Cap reached"),
               QZLang::Tran("buy-cap-reached", {{"currency", currency.name}},
                            "You can not purchase this item as it will go over the max [currency] "
                            "limit."),
               QZLang::Tran("button-continue", "Continue")});
}

}  // namespace grindle
