/*
 * Keeps the player's cards as a list in the profile and passes their effects on to the heroes.
 * Lookups scan the list by template id or by hero and yield null when nothing fits. Add puts
 * copies on a card or appends a new one, while Upgrade merely describes a purchase whose callback,
 * RaiseLevel, spends the copies. A new card and a raised one both go through AddHeroLvlUncap,
 * which lifts the hero's experience cap, and then through DetermineAutoSelectionChange. After
 * loading, OnAllComponentsPopulated brings cards, caps and selection in line with the game's data.
 */
#include "meta/economy/player_character_cards.h"

#include <algorithm>
#include <iterator>

#include "config/gameplay/entities.h"
#include "config/root/settings.h"
#include "config/rules/levels.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/math/nearest_int.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_profile.h"
#include "meta/profile/player_roosters.h"

namespace grindle {
namespace {

// A card that the game's data does not know has no template and so belongs to no hero.
bool BelongsTo(const CharacterCardTO& owned, const EntityTemplate& hero) {
    const CharacterCardTemplate* card = owned.template_();
    return card && card->entity_id == hero.id;
}

template <class Condition>
const CharacterCardTO* FindIf(const List<Box<CharacterCardTO>>& cards, Condition condition) {
    const auto found =
        std::ranges::find_if(cards, [&](const auto& card) { return condition(*card); });
    return found == cards.end() ? nullptr : found->Get();
}

}  // namespace

const CharacterCardTO* PlayerCharacterCards::FindCardTo(const CharacterCardTemplate* card) const {
    if (!card) return nullptr;
    return FindIf(CardTOs(), [&](const auto& owned) { return owned.template_id == card->id; });
}

CharacterCardTO* PlayerCharacterCards::Find(const CharacterCardTemplate& card) {
    return const_cast<CharacterCardTO*>(FindCardTo(&card));
}

int PlayerCharacterCards::FindLevel(const CharacterCardTemplate* card) const {
    const CharacterCardTO* owned = FindCardTo(card);
    return owned ? owned->level : 0;
}

// The test for level 0 keeps a card that is not owned from passing as fully raised.
bool PlayerCharacterCards::IsAtBest(const CharacterCardTemplate& card) const {
    const int level = FindLevel(&card);
    return level > 0 && !GetNextCardLevel(card.leveling(), level);
}

// The first in list order wins. Add appends, so a card gained earlier comes before a later one.
const CharacterCardTO* PlayerCharacterCards::FindACardForEntity(const EntityTemplate& hero) const {
    return FindIf(CardTOs(), [&](const auto& owned) { return BelongsTo(owned, hero); });
}

const CharacterCardTO* PlayerCharacterCards::FindCurrentCardSelected(
    const EntityTemplate& hero) const {
    return FindIf(CardTOs(),
                  [&](const auto& owned) { return owned.selected && BelongsTo(owned, hero); });
}

std::vector<const CharacterCardTemplate*> PlayerCharacterCards::GetAllSelectedCards() const {
    std::vector<const CharacterCardTemplate*> cards;
    for (const auto& owned : CardTOs()) {
        if (owned->selected && owned->template_()) cards.push_back(owned->template_());
    }
    return cards;
}

std::vector<const CharacterCardTemplate*> PlayerCharacterCards::GetAllOwnedCards() const {
    std::vector<const CharacterCardTemplate*> cards;
    for (const auto& owned : CardTOs()) {
        if (owned->template_()) cards.push_back(owned->template_());
    }
    return cards;
}

// With levels up to 5, a stored 7 plays as 5 and a stored 0 as 1. The test for highest comes first
// because std::clamp needs a lower bound that is not above the upper one.
int PlayerCharacterCards::GetPlayableLevel(const CharacterCardTO& card) {
    const CharacterCardTemplate* kind = card.template_();
    const int highest = kind && kind->entity() ? GetMaxCardLevel(kind->leveling()) : 0;
    return highest > 0 ? std::clamp(card.level, 1, highest) : 0;
}

std::shared_ptr<RewardingCharacterCardGainedStep> PlayerCharacterCards::Add(
    const CharacterCardTemplate* card, int count) {
    const EntityTemplate* hero = card ? card->entity() : nullptr;
    if (!hero || count < 1) return nullptr;
    auto step = std::make_shared<RewardingCharacterCardGainedStep>();
    step->Name = card->name;
    step->CardGained = card;
    step->CardCountGained = count;
    if (CharacterCardTO* owned = Find(*card)) {
        step->CardLevelBefore = owned->level;
        step->CardCountBefore = owned->numCards;
        // The sum is made in 64 bits, so it cannot wrap before NearestInt turns it back.
        owned->numCards = NearestInt(int64_t{owned->numCards} + count);
    } else {
        // This must be asked before the card joins the list, or the search would find the new card
        // itself and no hero would count as unlocked.
        step->HeroJustUnlocked = !FindACardForEntity(*hero);
        CharacterCardTO added;
        added.template_id = card->id;
        added.numCards = count;
        Data().cards.emplace_back(std::move(added));
        AddHeroLvlUncap(*card, 1, step.get());
        Profile().Roosters.Add(PlayerRoosters::GetQueryForCard(*card));
    }
    // AddHeroLvlUncap leaves early when a level uncaps nothing, and does not run for further
    // copies, so the hero is made sure of here.
    Profile().Heroes.GetOrCreateHeroTO(*hero);
    DetermineAutoSelectionChange(*hero);
    Profile().MarkDirty();
    Profile().AnalyticalEvent.Dispatch("ig.collect", "attributes:ig_item", card->idLabel,
                                       "attributes:ig_item_quantity", count);
    return step;
}

// A negative requirement means that there is no level to reach. A requirement of 0 is met even
// without copies.
bool PlayerCharacterCards::HasCardsToUpgrade(const CharacterCardTO& card) const {
    const CharacterCardTemplate* kind = card.template_();
    const int required = kind ? GetCardsRequiredToNextLevel(kind->leveling(), card.level) : -1;
    return required >= 0 && card.numCards >= required;
}

// Gives an empty purchase for a card that is not owned or has no next level. The callbacks hold
// the card by reference, so it must outlive the purchase.
Purchase PlayerCharacterCards::Upgrade(const CharacterCardTemplate& card) {
    const int level = FindLevel(&card);
    const CharacterCardLevelTemplate* next = GetNextCardLevel(card.leveling(), level);
    if (level == 0 || !next) return {};
    Purchase purchase(next->price.Get(), card.idLabel, "upgradeWeapon",
                      [this, &card](RewardingGroup& rewards) { RaiseLevel(card, rewards); });
    // The level is remembered from when the price was looked up. A purchase made at level 3 is no
    // longer on offer once the card is at 4, so nobody gets level 5 at the price of level 4.
    purchase.IsOffered = [this, &card, level] {
        const CharacterCardTO* owned = FindCardTo(&card);
        return owned && owned->level == level && HasCardsToUpgrade(*owned);
    };
    return purchase;
}

// The card must be owned, as the result of Find is used unchecked. With 14 copies and 10 required,
// CardCountGained becomes -10 and 4 copies stay.
void PlayerCharacterCards::RaiseLevel(const CharacterCardTemplate& card, RewardingGroup& rewards) {
    CharacterCardTO& owned = *Find(card);
    auto step = std::make_shared<RewardingCharacterCardUpgradedStep>();
    step->Name = card.name;
    step->CardLevelBefore = owned.level;
    step->CardCountBefore = owned.numCards;
    // The requirement depends on the present level, so it is read before the level goes up.
    step->CardCountGained = -GetCardsRequiredToNextLevel(card.leveling(), owned.level);
    owned.numCards += step->CardCountGained;
    ++owned.level;
    step->CardUpgraded = owned;
    AddHeroLvlUncap(card, owned.level, step.get());
    if (card.entity()) DetermineAutoSelectionChange(*card.entity());
    rewards.Add(std::move(step));
}

// The caps before go into the step ahead of the call that raises them, as they could not be told
// afterwards. Without a step the cap is raised all the same.
void PlayerCharacterCards::AddHeroLvlUncap(const CharacterCardTemplate& card, int level,
                                           RewardingStep* step) {
    const CharacterCardLevelTemplate* reached = GetCardLevel(card.leveling(), level);
    const EntityTemplate* hero = card.entity();
    if (!reached || reached->uncapXp <= 0 || !hero) return;
    if (step) {
        const PlayerHeroTO& before = Profile().Heroes.GetOrCreateHeroTO(*hero);
        step->HeroLevelCapBefore = before.heroLevelCap;
        step->HeroXpCapBefore = before.heroXPCap;
        step->HeroXpUncapped = reached->uncapXp;
    }
    Profile().Heroes.AddedHeroXpCap(*hero, reached->uncapXp);
}

// Adds up the levels from the playable one down to 1, over the hero's cards. If one card at level
// 3 uncaps 0, 100 and 200, and another at level 1 uncaps 50, the result is 350. Negative values
// count as 0, just as AddHeroLvlUncap passes over them.
int64_t PlayerCharacterCards::GetXpUncapped(const EntityTemplate& hero) const {
    int64_t xp = 0;
    for (const auto& owned : CardTOs()) {
        if (!BelongsTo(*owned, hero)) continue;
        for (int level = GetPlayableLevel(*owned); level > 0; --level) {
            const auto* reached = GetCardLevel(owned->template_()->leveling(), level);
            if (reached) xp += std::max(0, reached->uncapXp);
        }
    }
    return xp;
}

// A selection that exists is kept. Handing it to Select again also clears the flag of a second
// card, should two of one hero carry it.
void PlayerCharacterCards::DetermineAutoSelectionChange(const EntityTemplate& hero) {
    const CharacterCardTO* selected = FindCurrentCardSelected(hero);
    Select(hero, selected ? selected : FindACardForEntity(hero));
}

// Cards are compared by address, so the selected one must be an element of this list. Null
// deselects the hero's cards. Data() is asked for only where a flag has to flip.
void PlayerCharacterCards::Select(const EntityTemplate& hero, const CharacterCardTO* selected) {
    for (size_t i = 0; i < CardTOs().size(); ++i) {
        const CharacterCardTO& card = *CardTOs()[i];
        if (!BelongsTo(card, hero) || card.selected == (&card == selected)) continue;
        Data().cards[i]->selected = !card.selected;
    }
}

void PlayerCharacterCards::SetCardSelected(const CharacterCardTemplate& card) {
    const CharacterCardTO* owned = FindCardTo(&card);
    const EntityTemplate* hero = card.entity();
    if (!owned || !hero) return;
    Select(*hero, owned);
    Profile().AnalyticalEvent.Dispatch("ig.equip", "attributes:weapon", card.idLabel,
                                       "attributes:weapon_level", owned->level, "attributes:hero",
                                       hero->idLabel);
}

// Without a hero the cards of all heroes count. Both numbers are simply added: two cards to raise
// and one find among the new ones make 3.
int PlayerCharacterCards::GetRoosterCount(const EntityTemplate* hero) const {
    const auto upgradable = std::ranges::count_if(CardTOs(), [&](const auto& owned) {
        return (!hero || BelongsTo(*owned, *hero)) && HasCardsToUpgrade(*owned);
    });
    const RoosterQuery query =
        hero ? PlayerRoosters::GetQueryForCards(*hero) : PlayerRoosters::GetQueryForAllCards();
    return static_cast<int>(upgradable) + Profile().Roosters.Search(query);
}

// Unlike Add, this creates no hero, reports nothing and lifts no cap. The caller's loop over the
// owned cards makes up for the cap. Cards already owned, or listed twice, are passed over.
void PlayerCharacterCards::GiveStartingCards() {
    const auto& meta = Profile().Config().metaConfig;
    if (!meta) return;
    for (const CharacterCardTemplate* card : meta->startingCards()) {
        if (!card || FindCardTo(card)) continue;
        CharacterCardTO& owned = *Data().cards.emplace_back(CharacterCardTO());
        owned.template_id = card->id;
        owned.numCards = 1;
    }
}

void PlayerCharacterCards::OnAllComponentsPopulated() {
    const auto isPlayable = [](const auto& card) { return GetPlayableLevel(*card) > 0; };
    // This comes before the loop, so that starting cards given now get their caps and selection
    // too.
    if (std::ranges::none_of(CardTOs(), isPlayable)) GiveStartingCards();
    // The cap is handed over as a total of all levels, not as an increase, so going through two
    // cards of one hero, or loading again, asks for the same value.
    for (const CharacterCardTemplate* card : GetAllOwnedCards()) {
        const EntityTemplate* hero = card->entity();
        if (!hero) continue;
        // A new account has cards, but no heroes yet. To others newer data may grant more.
        Profile().Heroes.RaiseXpCapTo(*hero, GetXpUncapped(*hero));
        DetermineAutoSelectionChange(*hero);
    }
}

}  // namespace grindle
