/*
 * Shows one rune with its count and its buying or selling price, or an empty or locked place.
 * Populate sets all of this from the rune and the count, and PopulateAsLocked builds on it.
 * SetSocket comes first where a socket is used, since Populate falls back on its icon.
 */
#include "gameui/gems/gem_ui.h"

#include "app/assets/game_asset_loader.h"
#include "config/meta/gear_levels.h"
#include "config/rules/money.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "gameui/money/prices.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void GemUi::OnCreate() {
    SetupBuyButtonCallbacks<GemUi*>(buyButtons, this, BuyButtonClicked);
}

void GemUi::Inject(Container& scope) {
    scope.Get(assets_);
}

void GemUi::SetSocket(const GemSocketTemplate* socket) {
    // The exchange stands first so that socket_ is stored even when there is no socketImg;
    // Populate still needs it.
    if (socket == std::exchange(socket_, socket) || !socketImg) return;
    SetActiveIfExists(socketImg, socket != nullptr);
    if (socket) socketImg->SetSprite(assets_->Load<Sprite>(socket->icon()));
}

void GemUi::Populate(const GemTemplate* gem, int count) {
    Gem = gem;
    Count = count;
    SetActiveIfExists(lockedGO, false);
    SetActiveIfExists(gemExistsGO, gem != nullptr);
    SetActiveIfExists(gemEmptyGO, gem == nullptr);
    SetActiveIfExists(OwnedHolder, count > 0);
    SetActiveIfExists(NotOwnedHolder, gem && count == 0);
    if (gemPanel) gemPanel->Populate(gem);
    // Populating the panel with no rune has just hidden its image, so the socket's icon can only
    // be set after that.
    if (gemPanel && !gem && socket_) gemPanel->PopulateImage(socket_->icon());
    SetActiveIfExists(countTxt, gem && count > 0);
    if (countTxt) countTxt->SetText("x" + AddCommasToInt(count));
    // A rune with count 0 shows its prices; with count 3 it shows "x3" and, if it has one, its
    // selling price. ShowSellPrice reads Gem and Count, which are therefore set above.
    ShowPrices(gem && count == 0 ? gem->prices : List<Box<Money>>());
    ShowSellPrice();
}

void GemUi::ShowPrices(const List<Box<Money>>& prices) const {
    std::vector<SceneObject*> buttons;
    for (ButtonSymbol* button : buyButtons) buttons.push_back(&button->Object());
    SetActiveIfExists(buyableHolder, PopulatePrices(prices, buyCurrencies, buttons));
}

void GemUi::ShowSellPrice() const {
    const Money* price = Gem && Count > 0 ? Gem->sellPrice.Get() : nullptr;
    SetActiveIfExists(SellBtn, Exists(price));
    if (sellCurrency && Exists(price)) sellCurrency->Set(*price);
}

void GemUi::PopulateAsLocked(int level) {
    // Populate clears what an earlier rune left, but also turns gemEmptyGO on and lockedGO off, so
    // both are corrected after it.
    Populate(nullptr, 0);
    SetActiveIfExists(gemEmptyGO, false);
    SetActiveIfExists(lockedGO, true);
    if (!lockedTxt) return;
    lockedTxt->SetText(QZLang::Tran("gem-locked", {{"level", AddCommasToInt(level)}}));
}

}  // namespace grindle
