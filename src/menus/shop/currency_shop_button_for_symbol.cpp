#include "menus/shop/currency_shop_button_for_symbol.h"

#include "app/signals/goto_tab_signal.h"
#include "engine/container/container.h"
#include "menus/shop/shop_offers.h"
#include "meta/ads/video_ads_helper.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void CurrencyShopButtonForSymbol::Inject(Container& scope) {
    scope.Find(gotoTab_, user_, videos_);
}

void CurrencyShopButtonForSymbol::OnStart() {
    if (!linkedCurrency) linkedCurrency = Object().Get<CurrencySymbol>();
    if (!btn) btn = Object().Get<ButtonSymbol>();
    if (btn) btn->Clicked.Add(Bind<&CurrencyShopButtonForSymbol::OnClicked>(this));
}

// The plus is looked up again and again: videos come and go with their service.
void CurrencyShopButtonForSymbol::OnUpdate() {
    const CurrencyTemplate* currency = linkedCurrency ? linkedCurrency->Currency() : nullptr;
    const bool isSold =
        currency && user_ && videos_ && BringsCurrency(*currency, user_->Profile, *videos_);
    SetActiveIfExists(plus, isSold);
    if (btn) btn->SetInteractivity(isSold ? Interactivities::Enabled : Interactivities::Disabled);
}

void CurrencyShopButtonForSymbol::OnClicked(ButtonSymbol&) {
    const CurrencyTemplate* currency = linkedCurrency ? linkedCurrency->Currency() : nullptr;
    if (currency && gotoTab_) gotoTab_->Dispatch(MenuPlace::Shop, currency);
}

}  // namespace grindle
