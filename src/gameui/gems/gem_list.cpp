/*
 * Shows perks in a list, either all those of one hero or those of all the player's heroes that
 * change one value. GemList keeps the way to fill itself as a function, so that Refresh can build
 * the same list again after a purchase. Within a hero the perks are bought in the order of levels,
 * which AddPerksOf tracks while it adds them. GemListCategories makes a button for each value that
 * perks can change, and hands the one selected to ShowCategory.
 */
#include "gameui/gems/gem_list.h"

#include <any>

#include "app/assets/game_asset_loader.h"
#include "app/config/config_extensions.h"
#include "app/config/game_config_handle.h"
#include "config/gameplay/entities.h"
#include "config/meta/gear_levels.h"
#include "config/rules/levels.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "foundation/utils/lists.h"
#include "gameui/badges/rooster.h"
#include "meta/economy/buying_helper.h"
#include "meta/economy/player_inventory.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_roosters.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

// Null for an entity that is no character, as the dynamic_cast fails then, and for null itself.
const HeroLevelsTemplate* LevelsOf(const EntityTemplate* entity) {
    const auto* hero = dynamic_cast<const CharacterEntityTemplate*>(entity);
    return hero ? hero->leveling() : nullptr;
}

// A perk changes a value by its own modifier, which is the first: after it come those of the perks
// before.
bool Changes(const GemTemplate& perk, const ValueModifierTag* tag) {
    // Without a tag every perk passes, which is how ShowHero gets all of them.
    return !tag || ConfigExtensions::GetFirstModTag(&perk) == tag;
}

}  // namespace

void GemList::OnCreate() {
    HideIfParented(prototype, &Object());
}

void GemList::Inject(Container& scope) {
    scope.Get(assets_, user_, buying_);
}

void GemList::ShowHero(const EntityTemplate& hero) {
    // The function outlives this call and holds the hero by reference, so the template must last
    // as long as the list may be refreshed. The same goes for the tag in ShowCategory.
    Show([this, &hero] { AddPerksOf(hero, nullptr); });
}

void GemList::ShowCategory(const ValueModifierTag& tag) {
    Show([this, &tag] {
        for (const auto& hero : user_->Profile.Heroes.GetHeroes()) {
            if (hero->template_()) AddPerksOf(*hero->template_(), &tag);
        }
    });
}

void GemList::Show(std::function<void()> addPerks) {
    if (!prototype || !parent) return;
    // Kept even while the list isn't running, so that a later Refresh shows what was asked for
    // last.
    refreshAction_ = std::move(addPerks);
    if (Running()) Refresh();
}

// The list is made when it is seen, and anew each time: it may have changed meanwhile.
void GemList::Refresh() {
    if (!refreshAction_) return;
    DestroyChildren(parent, true);
    refreshAction_();
}

// Levels are counted from 1 until there is no row. Say a hero of level 5 has perks at levels 2, 4
// and 5, and only the first is active: 2 is shown without prices, 4 is offered, and 5 is unlocked
// but must wait for 4. With a tag, only the perks that match it form this chain.
void GemList::AddPerksOf(const EntityTemplate& entity, const ValueModifierTag* tag) {
    const HeroLevelsTemplate* levels = LevelsOf(&entity);
    bool isNext = true;
    for (int level = 1; const HeroLevelTemplate* row = GetHeroLevel(levels, level); ++level) {
        const GemTemplate* perk = row->perkUnlocked();
        // The &= calls AddPerk even when isNext is false already; an && would stop there and leave
        // the later perks out of the list.
        if (perk && Changes(*perk, tag)) isNext &= AddPerk(entity, *perk, level, isNext);
    }
}

// Returns whether the perk is active, which decides if the one after it may be bought.
bool GemList::AddPerk(const EntityTemplate& hero, const GemTemplate& perk, int level, bool isNext) {
    const bool isUnlocked = user_->Profile.Heroes.GetHeroLevel(&hero) >= level;
    const bool isActive = isUnlocked && user_->Profile.Inventory.IsPerkActive(perk);
    auto* panel = assets_->InstantiateInjected(prototype, parent);
    panel->Object().SetActive(true);
    panel->Populate(&perk);
    panel->SetOwner(hero);
    // An active perk gets an empty list of prices, as there is nothing left to buy.
    panel->SetUnlocked(isUnlocked, isActive ? List<Box<Money>>() : perk.prices,
                       isUnlocked && isNext);
    panel->BuyButtonClicked.Add(Bind<&GemList::OnBuyClicked>(this));
    if (!isUnlocked) {
        panel->SetLockedText(
            QZLang::Tran("perk-locked", {{"hero", hero.name}, {"level", AddCommasToInt(level)}}));
    }
    // Locked perks are not marked, so their badge can still come up once the hero reaches the
    // level.
    if (isUnlocked && CanMarkRoosterSeen) {
        user_->Profile.Roosters.MarkSeen(PlayerRoosters::GetQueryForPerk(&perk));
    }
    return isActive;
}

void GemList::OnBuyClicked(GemPanel* panel, int priceIndex) {
    buying_->Buy(user_->Profile.Inventory.BuyPerk(*panel->Gem, priceIndex),
                 [self = Weak<GemList>(this)](const std::shared_ptr<RewardingGroup>& bought) {
                     // The whole list is built anew, because a perk that has become active opens
                     // the next one for sale. A null result means that nothing was bought.
                     if (self && bought && self->Running()) self->Refresh();
                 });
}

// --- Categories

void GemListCategories::OnCreate() {
    HideIfParented(categoryPrototype);
}

void GemListCategories::Inject(Container& scope) {
    scope.Get(assets_, gameConfig_, user_);
}

void GemListCategories::OnStart() {
    if (!categoryPrototype || !categoryParent) return;
    const auto tags = FindTags();
    // All buttons must exist before the first selection, since SelectCategory sets the state of
    // each.
    for (const ValueModifierTag* tag : tags) AddCategory(*tag);
    if (!tags.empty()) SelectCategory(*tags.front());
}

// Categories stand in the order in which heroes learn to change them.
std::vector<const ValueModifierTag*> GemListCategories::FindTags() const {
    std::vector<const ValueModifierTag*> tags;
    for (const CharacterEntityTemplate* hero : gameConfig_->Cache().CharacterEntitiesSorted) {
        // Heroes that are not visible, or have no levels, add no category.
        if (!GameConfigCache::IsCharacterVisible(hero, false) || !hero->leveling()) continue;
        for (const auto& level : hero->leveling()->levels) {
            const GemTemplate* perk = level->perkUnlocked();
            const ValueModifierTag* tag = ConfigExtensions::GetFirstModTag(perk);
            // Each value is taken once, where it first turns up: perks for A and B, then for B and
            // C, give A, B, C.
            if (tag && !Contains(tags, tag)) tags.push_back(tag);
        }
    }
    return tags;
}

void GemListCategories::AddCategory(const ValueModifierTag& tag) {
    auto* button = assets_->InstantiateInjected(categoryPrototype, categoryParent);
    button->Object().SetActive(true);
    button->SetText(tag.name);
    // Stored as a const ValueModifierTag*, the exact type that OnCategoryClicked casts back to.
    button->UserData = &tag;
    button->Clicked.Add(Bind<&GemListCategories::OnCategoryClicked>(this));
    categoryButtons_[&tag] = button;
    if (auto* rooster = button->Object().FindFirst<Rooster>()) {
        // The badge asks again through this function, so it holds the profile's pointer and the
        // tag, not a result; both must last as long as the button.
        rooster->SetQueryCallback([user = user_, &tag] {
            return user->Profile.Roosters.Search(PlayerRoosters::GetQueryForPerks(&tag));
        });
    }
}

void GemListCategories::OnCategoryClicked(ButtonSymbol& button) {
    SelectCategory(*std::any_cast<const ValueModifierTag*>(button.UserData));
}

void GemListCategories::SelectCategory(const ValueModifierTag& tag) {
    if (gemList) gemList->ShowCategory(tag);
    // Goes over all buttons, so the one selected before is enabled again without being remembered.
    for (const auto& [of, button] : categoryButtons_) {
        button->SetInteractivity(of == &tag ? Interactivities::DisabledInteractable
                                            : Interactivities::Enabled);
    }
    // Selecting a category counts as having seen all its perks, also when OnStart selects the
    // first one.
    user_->Profile.Roosters.MarkSeen(PlayerRoosters::GetQueryForPerks(&tag));
    user_->MarkDirty();
}

}  // namespace grindle
