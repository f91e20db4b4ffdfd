#pragma once

#include "gameui/cards/character_card_button.h"
#include "meta/economy/rewarding_steps.h"

namespace grindle {

class BuyingHelper;
struct ScreenHeroPopulationData;

// The weapon cards of the hero that is shown: all of them small, and the selected one large, to be
// equipped or raised. The hero tries on what is selected.
class HeroDialogCards : public Component {
  public:
    SceneObject* cardsContainer = nullptr;
    CharacterCardButton* smallCardPrototype = nullptr;
    CharacterCardUi* cardDetailsPrototype = nullptr;  // stands where the large one is to be
    float itemRevealDelaySecs = 0;
    float itemRevealSecs = 0;

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnEnable() override;
    void OnStart() override;

    static constexpr auto Fields() {
        using H = HeroDialogCards;
        return FieldsOf<&H::cardsContainer, &H::smallCardPrototype, &H::cardDetailsPrototype,
                        &H::itemRevealDelaySecs, &H::itemRevealSecs>();
    }

  private:
    std::vector<const CharacterCardTemplate*> SortedCards() const;
    const CharacterCardTO* RecordOf(const CharacterCardTemplate* card) const;
    void AddCardButton(const CharacterCardTemplate& card);
    void SelectFirst();
    Routine SelectSoon(CharacterCardButton* first);
    void OnCardClicked(CharacterCardButton& button);
    void PopulateCardDetail(const CharacterCardTemplate& card);
    void ShowSaved(const CharacterCardTemplate& card);
    void UpdateButtons(const CharacterCardTemplate& card) const;
    void OnEquipClicked(ButtonSymbol& button);
    void OnUpgradeClicked(ButtonSymbol& button);
    void OnUpgraded(const CharacterCardTemplate& card, const RewardingGroup& rewards);
    Routine UpgradeSequence(RewardingCharacterCardUpgradedStep step);

    ScreenHeroPopulationData* populationData_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    UserProfile* user_ = nullptr;
    BuyingHelper* buying_ = nullptr;

    std::vector<CharacterCardButton*> smallCards_;
    CharacterCardButton* selectedCardBtn_ = nullptr;
    Weak<CharacterCardUi> currentCardDetails_;
};

}  // namespace grindle
