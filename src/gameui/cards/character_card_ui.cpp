/*
 * Fills a card view from a template, a level and a number of copies. The Populate overloads end in
 * one that stores the three values and then runs the Draw methods, which read them back and skip
 * the parts that the view lacks. Rows for stats and perks are copied from hidden prototypes and
 * topped up with empty ones. The weapon's picture does not come with Populate: the late update
 * asks for it again until it can be taken.
 */
#include "gameui/cards/character_card_ui.h"

#include <algorithm>
#include <cmath>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/gameplay/entities.h"
#include "config/meta/arenas.h"
#include "config/rules/cards.h"
#include "config/rules/levels.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/render/colour_text.h"
#include "engine/ui/canvas/canvas.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "gameui/gear/gear_icon_generator.h"
#include "meta/arenas/player_arenas.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_roosters.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void CharacterCardUi::OnCreate() {
    HideIfParented(statUiPrototype);
    HideIfParented(emptyStatPrototype);
    HideIfParented(charPerkDisplayPrototype);
    HideIfParented(emptyPerkPrototype);
    // With no activation style of their own, the two animations are left to whoever makes the
    // view.
    for (UIAnimSequence* animation : {Intro, Outro}) {
        if (animation) animation->ActivationStyle = ActivationStyles::None;
    }
}

void CharacterCardUi::Inject(Container& scope) {
    scope.Get(assets_, gameConfig_, gearIconGenerator_);
    // The profile may be absent, unlike the three above, so code here checks user_ before it reads
    // from it.
    scope.Find(user_);
}

void CharacterCardUi::Populate(const CharacterCardTO& record) {
    // A record whose template cannot be found leaves the view as it was.
    if (record.template_()) Populate(*record.template_(), record.level, record.numCards);
}

void CharacterCardUi::PopulateOwnedOrNot(const CharacterCardTemplate& card,
                                         const CharacterCardTO* record) {
    // No record means level 0 and no copies, which the Draw methods take as a card that is not
    // owned.
    Populate(card, record ? record->level : 0, record ? record->numCards : 0);
}

void CharacterCardUi::Populate(const CharacterCardTemplate& card, int level, int count) {
    card_ = &card;
    level_ = level;
    count_ = count;
    if (nameTxt) nameTxt->SetText(card.name);
    if (descTxt) descTxt->SetText(card.desc);
    if (levelTxt) levelTxt->SetText(AddCommasToInt(level));
    if (LevelBar) LevelBar->Populate(card, level, count);
    if (isNewRooster && user_) {
        const bool isNew =
            user_->Profile.Roosters.Search(PlayerRoosters::GetQueryForCard(card)) > 0;
        // The badge counts this card as one, however many entries the search finds.
        isNewRooster->SetCount(isNew ? 1 : 0);
    }
    DrawRarity();
    DrawHero();
    DrawProgress();
    DrawLock();
    DrawStats();
    DrawPerks();
}

void CharacterCardUi::DrawRarity() {
    const auto* leveling = card_->leveling();
    const CharacterCardRarityTemplate* rarity = leveling ? leveling->rarity() : nullptr;
    // Without a rarity or its colour, the tints, the name and the card pictures all stay as they
    // are.
    if (!rarity || rarity->color.empty()) return;
    const Colour colour = GetColorFromHexString(rarity->color);
    for (UiImage* tinted : rarityTints) tinted->SetColour(colour);
    if (rarityName) rarityName->SetText(rarity->name);
    if (raritySmallCard) raritySmallCard->SetSprite(assets_->Load<Sprite>(rarity->smallCard()));
    if (rarityLargeCard) rarityLargeCard->SetSprite(assets_->Load<Sprite>(rarity->largeCard()));
}

void CharacterCardUi::DrawHero() {
    const EntityTemplate* hero = card_->entity();
    if (!hero) return;
    if (ownerTxt) ownerTxt->SetText(hero->name);
    if (entityPortrait) {
        // The player's own hero is shown only with an owned card and a signed-in player;
        // otherwise, or if the profile has no such hero, the portrait falls back to the plain
        // template.
        const PlayerHeroTO* known =
            user_ && level_ > 0 ? user_->Profile.Heroes.GetHeroTO(hero) : nullptr;
        known ? entityPortrait->Populate(*known, false) : entityPortrait->Populate(*hero, false);
    }
    if (!portraitImg) return;
    portraitImg->SetSprite(assets_->Load<Sprite>(hero->portrait()));
    portraitImg->SetGreyness(level_ > 0 ? 0 : 1);
}

void CharacterCardUi::DrawProgress() {
    const CharacterCardLevelTemplate* next = GetCardLevel(card_->leveling(), level_ + 1);
    const bool isOwned = level_ > 0;
    SetAllActive(isOwned, owned);
    SetAllActive(!isOwned, notOwned);
    SetAllActive(isOwned && next && count_ >= next->cardsRequired, readyToUpgradeGos);
    if (!upgradeCost) return;
    // A price needs an owned card, a next level and a price set for that level. If one of them is
    // missing the symbol is hidden, so an old price does not stay in sight.
    const bool hasPrice = isOwned && next && next->price;
    if (hasPrice) upgradeCost->Set(*next->price);
    upgradeCost->Object().SetActive(hasPrice);
}

void CharacterCardUi::DrawLock() {
    const TrophyDivision* needed = card_->minDivision();
    // A card that is not owned is either locked or missing, never both. At level 0 with the
    // division not reached it is locked; once the division is reached, or with no profile to ask,
    // it counts as missing. From level 1 on, both groups are hidden.
    const bool isLocked = level_ < 1 && user_ && !user_->Profile.Arenas.HasReached(needed);
    SetAllActive(isLocked, notOwnedLocked);
    SetAllActive(level_ < 1 && !isLocked, notOwnedMissing);
    if (lockedTillRankTxt && isLocked) {
        lockedTillRankTxt->SetText(QZLang::Tran("card-locked", {{"division", needed->name}}));
    }
    if (unlockingDivision) unlockingDivision->Populate(needed);
}

// --- Rows

template <class T>
T* CharacterCardUi::AddRow(const T* prototype, SceneObject* container,
                           std::vector<SceneObject*>& rows) {
    T* row = assets_->InstantiateInjected(prototype, container);
    // The prototype may have been hidden in OnCreate, and its copy would then start hidden too.
    row->Object().SetActive(true);
    rows.push_back(&row->Object());
    return row;
}

void CharacterCardUi::FillUp(const SceneObject* prototype, SceneObject* container, int wanted,
                             std::vector<SceneObject*>& rows) {
    // Rows already in the list count towards the number wanted: with 3 real rows and 5 wanted, 2
    // empty ones are added, and with 5 or more none are.
    while (prototype && static_cast<int>(rows.size()) < wanted) {
        rows.push_back(assets_->InstantiateInjected(prototype, container));
        rows.back()->SetActive(true);
    }
}

// What the next level would add is shown once there are copies enough for it.
void CharacterCardUi::DrawStats() {
    if (!statUiPrototype || !statsContainer) return;
    // The list is emptied as its rows are destroyed, so that FillUp counts new rows only. The
    // pointers in spawnedStats_ belong to the same rows and have to go with them.
    for (SceneObject* row : std::exchange(statRows_, {})) row->Destroy();
    spawnedStats_.clear();
    const CharacterCardLevelTemplate* reachable = GetCardLevel(card_->leveling(), level_ + 1);
    // At level 2 with 10 copies needed for level 3, 9 copies show the current values alone, and 10
    // show what level 3 adds as well. A card that is not owned gets no such preview, whatever its
    // copies.
    if (reachable && (level_ < 1 || count_ < std::max(reachable->cardsRequired, 1))) {
        reachable = nullptr;
    }
    ValueModifiers current;
    ValueModifiers next;
    // A card that is not owned shows the values of level 1, as level 0 has none of its own to
    // show.
    AddCardModifiers(current, *card_, std::max(level_, 1));
    if (reachable) AddCardModifiers(next, *card_, level_ + 1);
    const GearTemplate* weapon = FindSlot(GetGears(*card_), GearSlot::Weapon1);
    for (const auto& display : weapon ? weapon->statDisplays : List<Box<ModifierStatDisplay>>()) {
        // A display without a tag gets no row, so an empty row may take its place below.
        if (!display->modTag()) continue;
        auto* row = AddRow(statUiPrototype, statsContainer, statRows_);
        row->Populate(*display, current, reachable ? &next : nullptr);
        spawnedStats_.push_back(row);
    }
    const auto& menu = MainMenuOf(gameConfig_->Data());
    FillUp(emptyStatPrototype, statsContainer, menu.maxNumOfWeaponStats, statRows_);
}

void CharacterCardUi::DrawPerks() {
    if (!charPerkDisplayPrototype || !perksContainer) return;
    for (SceneObject* row : std::exchange(perkRows_, {})) row->Destroy();
    for (const CharacterPerk* perk : card_->perks()) {
        if (perk) AddRow(charPerkDisplayPrototype, perksContainer, perkRows_)->Populate(*perk);
    }
    const auto& menu = MainMenuOf(gameConfig_->Data());
    FillUp(emptyPerkPrototype, perksContainer, menu.maxNumOfWeaponPerks, perkRows_);
}

// Pictures are taken one at a time, so cards of a long list wait for their turn.
void CharacterCardUi::TryUpdateIcon() {
    // Cards are compared by address, so showing the same card at another level keeps the picture
    // that it has.
    if (!rawIconImg || !card_ || card_ == drawnCard_) return;
    if (!gearIconGenerator_->CanGetImageThisFrame()) return;
    const auto* canvas = GetComponentInParents<Canvas>(rawIconImg->Object(), true);
    // The size on the canvas times its scale gives the size to draw at: 100 by 50 at a scale of
    // 1.5 asks for a picture of 150 by 75.
    const glm::vec2 size =
        rawIconImg->Object().Get<UiRect>()->Size() * (canvas ? canvas->Scale() : 1.0f);
    // A rectangle may have no size yet. Leaving before drawnCard_ is set means that a later frame
    // tries again.
    if (size.x < 1 || size.y < 1) return;
    drawnCard_ = card_;
    const auto picture = gearIconGenerator_->GetWeaponTexture(
        *card_, static_cast<int>(std::lround(size.x)), static_cast<int>(std::lround(size.y)));
    rawIconImg->SetSprite(std::make_shared<Sprite>(Sprite{picture}));
}

}  // namespace grindle
