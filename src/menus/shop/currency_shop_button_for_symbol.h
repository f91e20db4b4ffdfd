#pragma once

#include "app/signals/goto_tab_signal.h"
#include "gameui/symbols/currency_symbol.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

// Leads from a balance to where the shop sells more of it.
class CurrencyShopButtonForSymbol : public Component {
  public:
    CurrencySymbol* linkedCurrency = nullptr;  // both: those on the same object, if not set
    ButtonSymbol* btn = nullptr;

    void Inject(Container& scope) override { scope.Find(gotoTab_); }
    void OnStart() override {
        if (!linkedCurrency) linkedCurrency = Object().Get<CurrencySymbol>();
        if (!btn) btn = Object().Get<ButtonSymbol>();
        if (btn) btn->Clicked.Add(Bind<&CurrencyShopButtonForSymbol::OnClicked>(this));
    }

    static constexpr auto Fields() {
        return FieldsOf<&CurrencyShopButtonForSymbol::linkedCurrency,
                        &CurrencyShopButtonForSymbol::btn>();
    }

  private:
    void OnClicked(ButtonSymbol&) {
        const CurrencyTemplate* currency = linkedCurrency ? linkedCurrency->Currency() : nullptr;
        if (currency && gotoTab_) gotoTab_->Dispatch(MenuTab::Shop, currency);
    }

    GotoTabSignal* gotoTab_ = nullptr;
};

}  // namespace grindle
