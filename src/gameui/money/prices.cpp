/*
 * Fills parallel lists of widgets from a list of prices, matching them by index.
 */
#include "gameui/money/prices.h"

#include <algorithm>

#include "config/rules/money.h"
#include "gameui/symbols/currency_symbol.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

bool PopulatePrices(const List<Box<Money>>& prices,
                    const std::vector<CurrencySymbol*>& currencySymbols,
                    const std::vector<SceneObject*>& components,
                    const std::vector<SceneObject*>& containers) {
    bool any = false;
    // The longest widget list sets the count, not the prices. With 2 prices and 3 symbols the
    // third symbol is hidden; with 3 prices and 2 of each widget the third price is not looked at.
    const size_t count = std::max({currencySymbols.size(), components.size(), containers.size()});
    for (size_t i = 0; i < count; ++i) {
        const bool exists = Exists(prices, i);
        any |= exists;
        if (i < currencySymbols.size()) {
            if (exists) currencySymbols[i]->Set(*prices[i]);
            currencySymbols[i]->Object().SetActive(exists);
        }
        if (i < components.size()) SetActiveIfExists(components[i], exists);
        if (i < containers.size()) SetActiveIfExists(containers[i], exists);
    }
    return any;
}

}  // namespace grindle
