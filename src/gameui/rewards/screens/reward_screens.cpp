/*
 * Fills full screens from a step. The currency and weapon screens await the PopulateAnimated of
 * the card they hold, without going through its StartSequence. The weapon and hero screens set
 * their portraits before the intro is started.
 */
#include "gameui/rewards/screens/reward_screens.h"

#include "config/gameplay/entities.h"
#include "config/meta/cards.h"
#include "meta/economy/rewarding_steps.h"

namespace grindle {
namespace {

// Throws std::bad_cast for a step of another type. The card itself may be null, which both callers
// check.
const CharacterCardTemplate* CardOf(const RewardingStep& step) {
    return dynamic_cast<const RewardingCharacterCardGainedStep&>(step).CardGained;
}

}  // namespace

Routine CurrencyRewardScreen::PopulateAnimated(std::shared_ptr<const RewardingStep> step) {
    if (gain) co_await gain->PopulateAnimated(std::move(step));
}

void CharacterCardRewardScreen::OnBeforeIntroAni(const RewardingStep& step) {
    const CharacterCardTemplate* card = CardOf(step);
    if (card && portraitView) portraitView->PopulateWeaponOnly(*card);
}

Routine CharacterCardRewardScreen::PopulateAnimated(std::shared_ptr<const RewardingStep> step) {
    if (gain) co_await gain->PopulateAnimated(std::move(step));
}

void CharacterUnlockedRewardScreen::OnBeforeIntroAni(const RewardingStep& step) {
    const CharacterCardTemplate* card = CardOf(step);
    const EntityTemplate* hero = card ? card->entity() : nullptr;
    // Without a card or its entity, the portraits and the name are left as they were.
    if (!hero) return;
    if (portrait) portrait->Populate(*hero, false);
    if (nameTxt) nameTxt->SetText(hero->name);
    if (portrait3D) portrait3D->Populate(*card);
}

}  // namespace grindle
