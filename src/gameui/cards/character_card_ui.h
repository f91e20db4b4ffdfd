#pragma once

#include <memory>
#include <vector>

#include "gameui/arenas/trophy_division_ui.h"
#include "gameui/badges/rooster.h"
#include "gameui/cards/character_card_level_bar.h"
#include "gameui/cards/character_perk_display_ui.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "gameui/stats/modifier_stat_display_ui.h"
#include "gameui/symbols/currency_symbol.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class GearIconGenerator;
struct CharacterCardTO;
struct CharacterCardTemplate;

// A weapon card, the same wherever cards appear: what it is, how far the player has got with it,
// and what the next level brings. Each part may be missing.
class CharacterCardUi : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* descTxt = nullptr;
    Label* ownerTxt = nullptr;  // the hero's name
    Label* levelTxt = nullptr;
    UiImage* portraitImg = nullptr;  // of the hero; grey for a card that is not owned
    UiImage* rawIconImg = nullptr;   // a picture taken of the weapon
    EntityPortraitPanel* entityPortrait = nullptr;
    std::vector<SceneObject*> owned;
    std::vector<SceneObject*> notOwned;
    std::vector<SceneObject*> notOwnedLocked;   // seen when his division still locks the card
    std::vector<SceneObject*> notOwnedMissing;  // seen when boxes and the shop may bring the card
    std::vector<SceneObject*> readyToUpgradeGos;
    Rooster* isNewRooster = nullptr;
    TrophyDivisionUi* unlockingDivision = nullptr;
    Label* lockedTillRankTxt = nullptr;
    std::vector<UiImage*> rarityTints;
    Label* rarityName = nullptr;
    UiImage* raritySmallCard = nullptr;
    UiImage* rarityLargeCard = nullptr;
    SceneObject* perksContainer = nullptr;
    CharacterPerkDisplayUi* charPerkDisplayPrototype = nullptr;
    SceneObject* emptyPerkPrototype = nullptr;
    CurrencySymbol* upgradeCost = nullptr;
    SceneObject* statsContainer = nullptr;
    ModifierStatDisplayUi* statUiPrototype = nullptr;
    SceneObject* emptyStatPrototype = nullptr;
    CharacterCardLevelBar* LevelBar = nullptr;
    UIAnimSequence* Intro = nullptr;  // for whoever makes the view
    UIAnimSequence* Outro = nullptr;
    ButtonSymbol* External_EquipBtn = nullptr;
    ButtonSymbol* External_UpgradeBtn = nullptr;

    // Shows a card at a level; 0 is a card that the player does not have.
    void Populate(const CharacterCardTemplate& card, int level, int count);
    void Populate(const CharacterCardTO& record);
    void PopulateOwnedOrNot(const CharacterCardTemplate& card, const CharacterCardTO* record);

    const CharacterCardTemplate* CharCard() const { return card_; }
    // The values that are shown, from the top.
    const std::vector<ModifierStatDisplayUi*>& Stats() const { return spawnedStats_; }

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnLateUpdate() override { TryUpdateIcon(); }

    static constexpr auto Fields() {
        using C = CharacterCardUi;
        return FieldsOf<
            &C::nameTxt, &C::descTxt, &C::ownerTxt, &C::levelTxt, &C::portraitImg, &C::rawIconImg,
            &C::entityPortrait, &C::owned, &C::notOwned, &C::notOwnedLocked, &C::notOwnedMissing,
            &C::readyToUpgradeGos, &C::isNewRooster, &C::unlockingDivision, &C::lockedTillRankTxt,
            &C::rarityTints, &C::rarityName, &C::raritySmallCard, &C::rarityLargeCard,
            &C::perksContainer, &C::charPerkDisplayPrototype, &C::emptyPerkPrototype,
            &C::upgradeCost, &C::statsContainer, &C::statUiPrototype, &C::emptyStatPrototype,
            &C::LevelBar, &C::Intro, &C::Outro, &C::External_EquipBtn, &C::External_UpgradeBtn>();
    }

  private:
    void DrawRarity();
    void DrawHero();
    void DrawProgress();
    void DrawLock();
    void DrawStats();
    void DrawPerks();
    void TryUpdateIcon();
    template <class T>
    T* AddRow(const T* prototype, SceneObject* container, std::vector<SceneObject*>& rows);
    void FillUp(const SceneObject* prototype, SceneObject* container, int wanted,
                std::vector<SceneObject*>& rows);

    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    UserProfile* user_ = nullptr;  // none where nobody is signed in
    GearIconGenerator* gearIconGenerator_ = nullptr;

    const CharacterCardTemplate* card_ = nullptr;
    int level_ = 0;
    int count_ = 0;
    std::vector<ModifierStatDisplayUi*> spawnedStats_;
    std::vector<SceneObject*> statRows_;
    std::vector<SceneObject*> perkRows_;
    const CharacterCardTemplate* drawnCard_ = nullptr;  // the card whose weapon is seen
};

}  // namespace grindle
