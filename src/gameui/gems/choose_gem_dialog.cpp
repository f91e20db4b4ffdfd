/*
 * Lists the runes that fit one socket and reports the player's choice through callbacks. Show sets
 * the socket and the rune in use, then Populate builds an entry for each fitting rune; buying ends
 * in Clicked, and selling builds the list anew. The rune in use is not part of the stored count,
 * so CountOf adds it, and the checks for selling rest on that sum. Whoever opens the dialog must
 * set Clicked and RemoveFromUse, since calling an empty std::function throws.
 */
#include "gameui/gems/choose_gem_dialog.h"

#include <algorithm>
#include <any>
#include <utility>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/rules/cards.h"
#include "foundation/text/qz_lang.h"
#include "meta/economy/buying_helper.h"
#include "meta/economy/player_inventory.h"
#include "meta/meta_ui.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void ChooseGemDialog::OnCreate() {
    BaseDialog::OnCreate();
    HideIfParented(gemUiPrototype, &Object());
}

void ChooseGemDialog::Inject(Container& scope) {
    // The base comes first and also provides assets_ and gameConfig_, which are used below.
    BaseDialog::Inject(scope);
    scope.Get(user_, buying_, metaUi_);
}

void ChooseGemDialog::OnEnable() {
    // Catches up on a sale made while the dialog was hidden; the flag is cleared at once, so this
    // happens only once per sale.
    if (std::exchange(isOutdated_, false)) Populate();
}

void ChooseGemDialog::Show(const GemSocketTemplate& socket, const GemTemplate* used) {
    socket_ = &socket;
    usedGem_ = used;
    if (titleTxt) titleTxt->SetText(socket.name);
    Populate();
}

// With 2 in store and one of the same kind in the socket this gives 3; with none in store and one
// in the socket, 1.
int ChooseGemDialog::CountOf(const GemTemplate& gem) const {
    const GemTO* stored = user_->Profile.Inventory.GetStoredGem(&gem);
    return (stored ? static_cast<int>(stored->count) : 0) + (&gem == usedGem_ ? 1 : 0);
}

// Runes that the player has come first, after the way to take out what is in use.
void ChooseGemDialog::Populate() {
    DestroyChildren(gemsHolder, true);
    if (usedGem_) AddGemUi(nullptr);
    std::vector<const GemTemplate*> fitting;
    for (const auto& gem : gameConfig_->Data().gearGems) {
        if (!gem->sockets_id.empty() && Matches(gem.Get(), socket_, nullptr)) {
            fitting.push_back(gem.Get());
        }
    }
    std::ranges::sort(fitting, [this](const GemTemplate* a, const GemTemplate* b) {
        const auto place = [this](const GemTemplate* gem) {
            // Tuples compare from left to right: owned before not owned, then the higher ordering,
            // then the id. Owned runes of ordering 5 and 2 and a missing one of ordering 9 come
            // out as 5, 2, 9.
            return std::tuple(CountOf(*gem) == 0, -gem->ordering, std::string_view(gem->id));
        };
        return place(a) < place(b);
    });
    for (const GemTemplate* gem : fitting) AddGemUi(gem);
}

void ChooseGemDialog::AddGemUi(const GemTemplate* gem) {
    GemUi* ui = assets_->InstantiateInjected(gemUiPrototype, gemsHolder);
    ui->Object().SetActive(true);
    ui->SetSocket(socket_);
    ui->Populate(gem, gem ? CountOf(*gem) : 0);
    SetActiveIfExists(ui->SelectedGO, gem && gem == usedGem_);
    ui->BuyButtonClicked.Add(Bind<&ChooseGemDialog::OnBuyGemClicked>(this));
    if (ui->SellBtn) {
        // The any must hold exactly a const GemTemplate*, or the any_cast in the handlers throws.
        // A null pointer of that type is fine and stands for the empty entry.
        ui->SellBtn->UserData = gem;
        ui->SellBtn->Clicked.Add(Bind<&ChooseGemDialog::OnSellGemClicked>(this));
    }
    if (ui->UseButton) {
        ui->UseButton->UserData = gem;
        ui->UseButton->Clicked.Add(Bind<&ChooseGemDialog::OnGemClicked>(this));
        // The empty entry can always be used; a rune only if the player has one and it isn't the
        // one in the socket already.
        SetActiveIfExists(ui->UseButton, !gem || (CountOf(*gem) > 0 && gem != usedGem_));
    }
}

void ChooseGemDialog::OnGemClicked(ButtonSymbol& button) {
    Clicked(std::any_cast<const GemTemplate*>(button.UserData));
}

// A rune is chosen as soon as it was bought: it is meant to be used.
void ChooseGemDialog::OnBuyGemClicked(GemUi* ui, int priceIndex) {
    // The gem is copied out of the entry because the entry may be gone when the purchase ends. A
    // null result chooses nothing.
    buying_->Buy(user_->Profile.Inventory.Buy(*ui->Gem, priceIndex),
                 [self = Weak<ChooseGemDialog>(this),
                  gem = ui->Gem](const std::shared_ptr<RewardingGroup>& bought) {
                     if (self && bought) self->Clicked(gem);
                 });
}

// The player is asked before the rune that he wears goes, too: he may just have sold another one.
void ChooseGemDialog::OnSellGemClicked(ButtonSymbol& button) {
    const auto* gem = std::any_cast<const GemTemplate*>(button.UserData);
    if (!gem || CountOf(*gem) == 0) return;
    if (!IsLastInUse(*gem)) return Sell(*gem);
    metaUi_->Ask(
        {QZLang::Tran("rune-sell-used-title", {{"rune", gem->name}}),
         QZLang::Tran("rune-sell-used"), QZLang::Tran("rune-sell"), QZLang::Tran("button-cancel")},
        [self = Weak(this), gem](bool yes) {
            // The answer comes later, so the state is checked again: the dialog may be gone, or
            // the rune no longer the last one in use.
            if (self && yes && self->IsLastInUse(*gem)) self->Sell(*gem);
        });
}

bool ChooseGemDialog::IsLastInUse(const GemTemplate& gem) const {
    // A sum of 1 for the used rune means that none is in store. With spare ones, a sale takes from
    // the store and the socket keeps its rune.
    return &gem == usedGem_ && CountOf(gem) == 1;
}

// The last rune of its kind comes out of its socket before it is sold.
void ChooseGemDialog::Sell(const GemTemplate& gem) {
    if (IsLastInUse(gem)) {
        // Cleared before the list is built again, so that the rune is neither counted nor marked
        // as used.
        usedGem_ = nullptr;
        RemoveFromUse(gem);
    }
    user_->Profile.Inventory.Sell(gem);
    user_->MarkDirty();
    isOutdated_ = !Object().Active();  // while a question hides it
    if (!isOutdated_) Populate();
}

}  // namespace grindle
