#pragma once

#include <vector>

#include "config/meta/rewards.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class CurrencySymbol;

// Shows each price in its symbol, with what belongs to it, and hides those that are left. Returns
// whether there was any. Shorter lists just end earlier.
bool PopulatePrices(const List<Box<Money>>& prices,
                    const std::vector<CurrencySymbol*>& currencySymbols,
                    const std::vector<SceneObject*>& components = {},
                    const std::vector<SceneObject*>& containers = {});

// Tells what the button on its object buys.
template <class T>
struct BuyButton : Component {
    T obj{};
    int index = 0;
    Signal<T, int>* callback = nullptr;

    // Listens once the object wakes: before that nobody can press the button.
    void OnWake() override {
        Object().template Get<ButtonSymbol>()->Clicked.Add(Bind<&BuyButton::OnClicked>(this));
    }
    void OnClicked(ButtonSymbol&) { callback->Dispatch(obj, index); }
};

// A click on the button of a price tells the signal what is bought, and for which of its prices.
template <class T>
void SetupBuyButtonCallbacks(const std::vector<ButtonSymbol*>& buttons, T obj,
                             Signal<T, int>& callback) {
    for (size_t i = 0; i < buttons.size(); ++i) {
        auto& buy = buttons[i]->Object().template Add<BuyButton<T>>();
        buy.obj = obj;
        buy.index = static_cast<int>(i);
        buy.callback = &callback;
    }
}

}  // namespace grindle
