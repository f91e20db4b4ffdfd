/*
 * Lists the visible boosters in sorted order and turns a choice into a running booster. Offers
 * that cannot be started now show a reason and get no handlers. Using a stored booster and buying
 * a new one both end in Use, which starts it, saves the profile and closes the dialog.
 */
#include "menus/boosters/choose_booster_dialog.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/meta/gear_levels.h"
#include "config/rules/sorting.h"
#include "config/transfer/match.h"
#include "foundation/text/qz_lang.h"
#include "meta/economy/buying_helper.h"
#include "meta/economy/player_boosters.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void ChooseBoosterDialog::OnCreate() {
    BaseDialog::OnCreate();
    HideIfParented(offerPrototype, &Object());
}

void ChooseBoosterDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(user_, buying_);
}

void ChooseBoosterDialog::OnStart() {
    BaseDialog::OnStart();
    std::vector<const BoosterTemplate*> boosters;
    for (const auto& booster : gameConfig_->Data().boosters) {
        if (booster->visible) boosters.push_back(booster.Get());
    }
    std::ranges::sort(boosters, [](const auto* a, const auto* b) { return Sort(*a, *b) < 0; });
    for (const BoosterTemplate* booster : boosters) AddOffer(*booster);
}

void ChooseBoosterDialog::AddOffer(const BoosterTemplate& booster) {
    const PlayerBoosters& boosters = user_->Profile.Boosters;
    // Entries are matched by the address of their template, not by name. Two matching entries give
    // 2, which shows "x2" and no price.
    const int owned = static_cast<int>(std::ranges::count(boosters.StoredBoosters(), &booster));
    const auto running = boosters.FindActiveBoosters();
    // Boosters with the same stack key exclude each other while one runs. An empty key takes no
    // part in this.
    const bool runs =
        !booster.stackKey.empty() && std::ranges::any_of(running, [&](const BoosterTO* other) {
            return other->template_()->stackKey == booster.stackKey;
        });
    BoosterUi* offer = assets_->InstantiateInjected(offerPrototype, offersHolder);
    offer->Object().SetActive(true);
    if (runs || !boosters.IsOfUse(booster)) {
        const char* why = runs ? "boosters-runs" : "boosters-no-use";
        return offer->PopulateAsNotValid(booster, owned, QZLang::Tran(why));
    }
    offer->Populate(booster, owned);
    offer->BuyButtonClicked.Add(Bind<&ChooseBoosterDialog::OnBuyClicked>(this));
    if (!offer->UseButton) return;
    offer->UseButton->UserData = &booster;
    offer->UseButton->Clicked.Add(Bind<&ChooseBoosterDialog::OnUseClicked>(this));
}

// A booster is started as soon as it was bought: it is meant to be used.
void ChooseBoosterDialog::OnBuyClicked(BoosterUi* offer, int priceIndex) {
    const BoosterTemplate& booster = *offer->Booster;
    // The purchase may finish after the dialog is gone, hence the weak pointer; a null result
    // starts nothing. The captured booster belongs to the config, so it does not depend on the
    // offer's row.
    buying_->Buy(user_->Profile.Boosters.Buy(booster, priceIndex),
                 [self = Weak<ChooseBoosterDialog>(this),
                  &booster](const std::shared_ptr<RewardingGroup>& bought) {
                     if (self && bought) self->Use(booster);
                 });
}

void ChooseBoosterDialog::OnUseClicked(ButtonSymbol& button) {
    Use(*std::any_cast<const BoosterTemplate*>(button.UserData));
}

void ChooseBoosterDialog::Use(const BoosterTemplate& booster) {
    // The check for a closed dialog keeps a late purchase or a second press from starting another
    // booster. If the start is refused, nothing is saved and the dialog stays open.
    if (IsClosed() || !user_->Profile.Boosters.StartBooster(booster)) return;
    user_->Save();
    Close();
}

}  // namespace grindle
