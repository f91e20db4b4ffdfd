/*
 * Plays the upgrade of one card from a rewarding step: it looks up the player's hero for that card
 * and hands both views to the shared upgrade routine.
 */
#include "gameui/cards/character_card_upgraded_dialog.h"

#include "config/meta/cards.h"
#include "engine/container/container.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void CharacterCardUpgradedDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(user_);
}

void CharacterCardUpgradedDialog::PopulateUpgraded(
    const RewardingCharacterCardUpgradedStep& upgradeStep) {
    const CharacterCardTemplate* card = upgradeStep.CardUpgraded.template_();
    if (!charUi || !card) return;
    const PlayerHeroTO* hero = user_->Profile.Heroes.GetHeroTO(card->entity());
    // Without a hero in the profile the portrait is passed as null, with an empty record beside
    // it.
    StartRoutine(ShowCardUpgrade(charUi, hero ? entityUi : nullptr, upgradeStep,
                                 hero ? *hero : PlayerHeroTO(), {}, leveledBounceTarget));
}

}  // namespace grindle
