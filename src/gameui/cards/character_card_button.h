#pragma once

#include "gameui/cards/character_card_ui.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

// A card in a list, of which one is selected.
class CharacterCardButton : public Component {
  public:
    CharacterCardUi* cardUi = nullptr;
    std::vector<SceneObject*> selectedGos;
    std::vector<SceneObject*> notSelectedGos;
    std::vector<SceneObject*> equippedGos;

    Signal<CharacterCardButton&> Clicked;

    // Shows a card; without a record the player does not have it.
    void Populate(const CharacterCardTemplate& card, const CharacterCardTO* record);
    const CharacterCardTemplate* Card() const { return cardUi->CharCard(); }
    void SetSelected(bool selected);
    void SetEquipped(bool equipped) { SetAllActive(equipped, equippedGos); }

    void OnCreate() override;
    void OnWake() override;

    static constexpr auto Fields() {
        using C = CharacterCardButton;
        return FieldsOf<&C::cardUi, &C::selectedGos, &C::notSelectedGos, &C::equippedGos>();
    }

  private:
    void OnClicked(ButtonSymbol&) { Clicked.Dispatch(*this); }

    ButtonSymbol* button_ = nullptr;
};

}  // namespace grindle
