#pragma once

#include "gameui/cards/character_card_ui.h"
#include "gameui/screens/screen_base.h"

namespace grindle {

class RootUI;
struct ScreenHeroPopulationData;

// All weapon cards of the hero that the menus show, in full. A card that is pressed opens its
// dialog, where it can be raised.
class ScreenHeroesWeapons : public ScreenBase {
  public:
    SceneObject* cardsContainer = nullptr;
    CharacterCardUi* cardPrototype = nullptr;

    // Changes the cards: the old ones leave one after the other, and the new ones come so, too.
    void RePopulateCards(bool animated);

    void OnWake() override;
    void Inject(Container& scope) override;
    void OnEnable() override { RePopulateCards(false); }

    static constexpr auto Fields() {
        using S = ScreenHeroesWeapons;
        return FieldsOf<&S::cardsContainer, &S::cardPrototype>(ScreenBase::Fields());
    }

  private:
    void RemoveCards(bool animated);
    void AddCard(const CharacterCardTemplate& card);
    void OnCardClicked(ButtonSymbol& button);
    Routine WaitForDialogsAndRepopulate();

    const ScreenHeroPopulationData* populationData_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    const UserProfile* user_ = nullptr;
    RootUI* ui_ = nullptr;
    std::vector<CharacterCardUi*> cardUis_;
};

}  // namespace grindle
