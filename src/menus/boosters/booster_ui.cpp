/*
 * Shows a booster on offer, a running one with what is left of it, or an empty place. Each way of
 * populating sets the whole display again, so one object can pass from one state to another. While
 * a booster runs, OnUpdate works out the rest from the template's limits and from values copied
 * out of the running record. When a limit is reached, it empties the place and then tells its
 * listeners through RanOut.
 */
#include "menus/boosters/booster_ui.h"

#include "app/assets/game_asset_loader.h"
#include "config/meta/gear_levels.h"
#include "config/transfer/match.h"
#include "foundation/text/number_text.h"
#include "foundation/text/time_text.h"
#include "gameui/money/prices.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void BoosterUi::OnCreate() {
    SetupBuyButtonCallbacks(buyButtons, this, BuyButtonClicked);
}

void BoosterUi::Inject(Container& scope) {
    scope.Get(assets_, user_);
}

void BoosterUi::SetRooster(bool enable) const {
    SetActiveIfExists(rooster, enable);
}

void BoosterUi::ShowContents(bool areShown) const {
    SetActiveIfExists(nameTxt, areShown);
    SetActiveIfExists(descTxt, areShown);
    SetActiveIfExists(iconImg, areShown);
    SetActiveIfExists(empty, !areShown);
    SetActiveIfExists(invalidChoiceHolder, false);
}

void BoosterUi::PopulateEmpty() {
    running_ = false;
    Booster = nullptr;
    ShowContents(false);
    SetActiveIfExists(expireTxt, false);
}

// The booster's record is gone when the profile has cleaned up, so what it says is kept.
void BoosterUi::Populate(const BoosterTO& running) {
    // A count of 1 keeps the prices away, since they are shown only at 0. The call resets
    // running_, which is why it is set afterwards.
    Populate(*running.template_(), 1);
    running_ = true;
    battlesBefore_ = running.battlesCount;
    startedMs_ = running.startedTime;
}

void BoosterUi::Populate(const BoosterTemplate& booster, int ownedCount) {
    running_ = false;
    Booster = &booster;
    ShowContents(true);
    if (nameTxt) nameTxt->SetText(booster.name);
    if (descTxt) descTxt->SetText(booster.desc);
    if (countTxt) countTxt->SetText(ownedCount > 0 ? "x" + AddCommasToInt(ownedCount) : "");
    if (iconImg && booster.icon()) iconImg->SetSprite(assets_->Load<Sprite>(booster.icon()));
    PrintExpireText(booster.battlesCount, booster.lifeTimeMs);
    const List<Box<Money>> none;
    const bool isForSale = PopulatePrices(ownedCount == 0 ? booster.prices : none, buyCurrencies);
    SetActiveIfExists(buyableHolder, isForSale);
    SetActiveIfExists(OwnedHolder, ownedCount > 0);
    SetActiveIfExists(NotOwnedHolder, ownedCount < 1);
}

void BoosterUi::PopulateAsNotValid(const BoosterTemplate& booster, int ownedCount,
                                   std::string_view why) {
    // Has to come first, because it hides the notice and may show the buying part, and both are
    // reversed below.
    Populate(booster, ownedCount);
    if (invalidChoiceTxt) invalidChoiceTxt->SetText(why);
    SetActiveIfExists(invalidChoiceHolder, true);
    SetActiveIfExists(buyableHolder, false);
    SetActiveIfExists(UseButton, false);
}

void BoosterUi::OnUpdate() {
    if (!running_) return;
    const int battlesLeft = Booster->battlesCount - battlesBefore_;
    const int64_t msLeft = startedMs_ + Booster->lifeTimeMs - user_->Profile.NowMs();
    // A limit of 0 does not count, and of two limits the first one reached ends the booster. With
    // a lifetime of 3600000 ms, started at 1000000, it has 600000 ms left at 4000000 and is over
    // at 4600000.
    const bool isOver =
        (Booster->battlesCount > 0 && battlesLeft <= 0) || (Booster->lifeTimeMs > 0 && msLeft <= 0);
    if (isOver) {
        PopulateEmpty();
        // Stays the last step: in BoostsList the handler rebuilds the slots and destroys this one,
        // so no member may be touched afterwards.
        return RanOut.Dispatch();
    }
    // Without a time limit msLeft has no meaning, and 0 leaves the time out of the text.
    PrintExpireText(battlesLeft, Booster->lifeTimeMs > 0 ? msLeft : 0);
}

void BoosterUi::PrintExpireText(int battlesLeft, int64_t msLeft) const {
    if (!expireTxt) return;
    CharArray& text = CharArray::CleanShared();
    if (battlesLeft > 0) {
        WriteLoc(text, battlesLeft == 1 ? "booster-battle" : "booster-battles",
                 CharReplacer::CleanShared().Bind("battles", battlesLeft));
    }
    if (battlesLeft > 0 && msLeft > 0) text.Write("\n");
    if (msLeft > 0) WriteLoc(text, std::chrono::milliseconds(msLeft), "");
    expireTxt->Object().SetActive(text.Length() > 0);
    expireTxt->SetText(text.View());
}

}  // namespace grindle
