/*
 * Shows an amount of a currency that is set by hand, counted up or down by a tween, or followed
 * from a profile. These ways meet in SetCurrency and SetAmount, which remember the last value and
 * leave the widgets alone when it is unchanged. While a profile is followed, its Changed signal
 * reaches AutoMoniesChanged, which lets through just the currency whose id is in AutoProfile.
 */
#include "gameui/symbols/currency_symbol.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/meta/levelling.h"
#include "config/meta/rewards.h"
#include "engine/tweens/value_tween.h"
#include "foundation/text/number_text.h"
#include "meta/economy/player_monies.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void CurrencySymbol::Inject(Container& scope) {
    scope.Find(assets_, gameConfig_, user_);
}

void CurrencySymbol::OnStart() {
    // A profile that was set before the start takes precedence over the automatic one.
    if (AutoProfile == 0 || !user_ || followed_) return;
    const CurrencyTemplate* currency = gameConfig_->Data().GetCurrencyById(AutoProfile);
    if (currency) SetAsAutoProfile(&user_->Profile, currency);
}

void CurrencySymbol::SetAsAutoProfile(PlayerProfile* profile, const CurrencyTemplate* currency) {
    PlayerMonies* const before = followed_.Get();
    changes_ = {};
    followed_ = nullptr;
    if (!profile || &profile->Monies == before) return;
    AutoProfile = currency ? currency->id : 0;
    if (!currency) return;
    followed_ = &profile->Monies;
    changes_ = Connection(profile->Monies.Changed, Bind<&CurrencySymbol::AutoMoniesChanged>(this));
    // The signal tells of later changes, so the present amount has to be fetched here.
    Set(currency, profile->Monies.Get(currency));
}

void CurrencySymbol::AutoMoniesChanged(const CurrencyTemplate& currency, int newAmount, int) {
    if (currency.id == AutoProfile) Set(&currency, newAmount);
}

void CurrencySymbol::SetCurrency(const CurrencyTemplate* currency) {
    if (std::exchange(currency_, currency) == currency || !currency) return;
    if (Icon && assets_) {
        // A currency without a large image falls back to its icon.
        const ScenoAsset* large = UseLargeImage ? currency->image() : nullptr;
        Icon->SetSprite(assets_->Load<Sprite>(large ? large : currency->icon()));
    }
    if (TypeTxt) TypeTxt->SetText(currency->name);
}

void CurrencySymbol::SetAmount(int amount) {
    if (std::exchange(amount_, amount) == amount) return;
    if (AmountTxt) AmountTxt->SetText(AddCommasToInt(amount));
}

void CurrencySymbol::Set(const CurrencyTemplate* currency, int amount) {
    // A count still running would overwrite the new amount at its next step.
    StopTween();
    SetCurrency(currency);
    SetAmount(amount);
}
void CurrencySymbol::Set(const Money& money) {
    Set(money.currency(), money.amount);
}

void CurrencySymbol::AnimatedTo(int amount, float seconds) {
    // The old count must end first, or two tweens would write the same amount. The new one goes on
    // from what is shown: stopped at 150, it counts from 150.
    StopTween();
    const auto shown = PropertyOf<&CurrencySymbol::Amount, &CurrencySymbol::SetAmount>(this);
    tween_ = GetEngine().tweens.Start(To(shown, amount, {.seconds = seconds}));
}

void CurrencySymbol::StopTween() {
    if (const TweenPtr tween = std::exchange(tween_, nullptr)) tween->Kill();
}

}  // namespace grindle
