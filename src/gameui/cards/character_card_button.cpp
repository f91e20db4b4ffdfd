/*
 * Shows a card as selected or equipped by switching groups of objects, and passes a click on its
 * button to listeners together with itself.
 */
#include "gameui/cards/character_card_button.h"

namespace grindle {

void CharacterCardButton::OnCreate() {
    button_ = Object().Get<ButtonSymbol>();
    SetSelected(false);
    SetEquipped(false);
}

void CharacterCardButton::OnWake() {
    if (button_) button_->Clicked.Add(Bind<&CharacterCardButton::OnClicked>(this));
}

void CharacterCardButton::Populate(const CharacterCardTemplate& card,
                                   const CharacterCardTO* record) {
    cardUi->PopulateOwnedOrNot(card, record);
}

void CharacterCardButton::SetSelected(bool selected) {
    SetAllActive(selected, selectedGos);
    SetAllActive(!selected, notSelectedGos);
    if (!button_) return;
    // The selected card's button is disabled, so choosing it again sends no second Clicked.
    button_->SetInteractivity(selected ? Interactivities::Disabled : Interactivities::Enabled);
}

}  // namespace grindle
