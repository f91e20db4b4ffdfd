/*
 * Shows a card with the price of its next level, and sells that level. Populate marks the card as
 * seen, looks up the player's record and passes it to ShowOffer. A click asks for the upgrade to
 * be bought, and the answer opens a dialog for each upgrade step among the rewards.
 */
#include "gameui/cards/character_card_dialog.h"

#include "app/config/game_config_handle.h"
#include "config/rules/levels.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/container/container.h"
#include "gameui/cards/character_card_upgraded_dialog.h"
#include "gameui/root/root_ui.h"
#include "meta/economy/buying_helper.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/profile/player_roosters.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void CharacterCardDialog::OnWake() {
    BaseDialog::OnWake();
    if (upgradeBtn) upgradeBtn->Clicked.Add(Bind<&CharacterCardDialog::OnUpgradeClicked>(this));
}

void CharacterCardDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(user_, buying_);
}

// The card is shown anew: it may have gained a level while the dialog was hidden.
void CharacterCardDialog::MovedDialogToTop(bool wasHidden) {
    BaseDialog::MovedDialogToTop(wasHidden);
    // card_ is null until the first Populate, and then there is nothing to refresh.
    if (card_) Populate(*card_);
}

void CharacterCardDialog::Populate(const CharacterCardTemplate& card) {
    card_ = &card;
    PlayerProfile& profile = user_->Profile;
    // The profile is marked dirty only when MarkSeen returns true, not at each refresh of the
    // dialog.
    if (profile.Roosters.MarkSeen(PlayerRoosters::GetQueryForCard(card))) profile.MarkDirty();
    const CharacterCardTO* owned = profile.CharacterCards.FindCardTo(&card);
    if (cardUi) cardUi->PopulateOwnedOrNot(card, owned);
    ShowOffer(owned);
}

// The price is shown for too few copies, too: the player sees what he saves up for.
void CharacterCardDialog::ShowOffer(const CharacterCardTO* owned) const {
    // next is null for a card that the player lacks, and when GetNextCardLevel finds no further
    // level; both hide the button and the price.
    const CharacterCardLevelTemplate* next =
        owned ? GetNextCardLevel(card_->leveling(), owned->level) : nullptr;
    SetActiveIfExists(upgradeBtn, next != nullptr);
    SetActiveIfExists(upgradeCost, next != nullptr);
    if (!next) return;
    if (upgradeCost && next->price) upgradeCost->Set(*next->price);
    if (!upgradeBtn) return;
    // A next level implies a record, so owned is not null here.
    const bool hasCopies = user_->Profile.CharacterCards.HasCardsToUpgrade(*owned);
    upgradeBtn->SetInteractivity(hasCopies ? Interactivities::Enabled : Interactivities::Disabled);
}

void CharacterCardDialog::OnUpgradeClicked(ButtonSymbol&) {
    // The answer may come after the dialog is gone, so the callback holds it weakly. Without
    // rewards nothing is shown.
    buying_->Buy(user_->Profile.CharacterCards.Upgrade(*card_),
                 [self = Weak<CharacterCardDialog>(this)](std::shared_ptr<RewardingGroup> rewards) {
                     if (self && rewards) self->ShowUpgrade(*rewards);
                 });
}

void CharacterCardDialog::ShowUpgrade(const RewardingGroup& rewards) {
    const auto& config = MenuDialogsOf(gameConfig_->Data());
    for (const auto& step : rewards.RawSteps()) {
        const auto* upgraded = dynamic_cast<const RewardingCharacterCardUpgradedStep*>(step.get());
        if (!upgraded) continue;
        auto* dialog = ui_->AddDialogPrototypeFromAsset<CharacterCardUpgradedDialog>(
            config.characterCardUpgradedDialog());
        // No dialog has covered this one, so MovedDialogToTop cannot be relied on to refresh it,
        // and the card is shown anew here.
        if (!dialog) return Populate(*card_);
        dialog->PopulateUpgraded(*upgraded);
    }
}

}  // namespace grindle
