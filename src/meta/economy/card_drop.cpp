/*
 * Fills the random part of a box with cards. GetCandidates narrows all cards to those that the box
 * limits and the player's heroes allow; DropSomeCards then walks the rarities from the rarest
 * down, lets DrawCount settle how many cards each one gets, and hands them out in stacks of one
 * card. The rarities share one budget, cardsCount, so the order decides who goes short. Chance
 * comes from the profile's own generator.
 */
#include "meta/economy/card_drop.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <limits>

#include "config/meta/arenas.h"
#include "config/rules/boxes.h"
#include "engine/math/chance.h"
#include "foundation/logging/logger.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/rewards_system.h"
#include "meta/meta_errors.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

using Cards = std::vector<const CharacterCardTemplate*>;

// Up to which arena and division the cards of the box may come; -1 for no limit.
struct Limits {
    int arena = -1;
    int trophies = -1;
};

// A division limit can come from the box, from the player, or from both, and then the higher one
// holds: a box division at 400 trophies and a player division at 1000 give 1000. A limit of 0 is a
// real limit, which is why "none" is -1.
Limits GetLimits(const GachaBoxTemplate& box, const PlayerProfile& profile) {
    Limits limits;
    if (box.cardsArena()) limits.arena = box.cardsArena()->ordering;
    if (box.cardsDivision()) limits.trophies = box.cardsDivision()->minTrophies;
    const auto* reached = box.cardsUsingUserDivision ? profile.Arenas.TrophiesDivision() : nullptr;
    if (reached) limits.trophies = std::max(limits.trophies, reached->minTrophies);
    return limits;
}

const CharacterCardTemplate* DrawCard(const Cards& pool, Chance& chance) {
    // The pool must not be empty, and the upper end of the range is never drawn: three cards give
    // the places 0 to 2.
    return pool[chance.Range(0, static_cast<int>(pool.size()))];
}

// Draws a card; boxes may favour some heroes.
const CharacterCardTemplate* DrawCard(const GachaBoxTemplate& box, const Cards& pool,
                                      Chance& chance) {
    const auto& favoured = box.characterFocus_id;
    if (!favoured.empty() && chance.Range(0.0f, 1.0f) <= box.focusChance) {
        const uint32_t hero = favoured[chance.Range(0, static_cast<int>(favoured.size()))];
        Cards ofHero;
        // The favoured hero may have no card of this rarity in the pool. Then the draw falls back
        // to the whole pool, so that the card is still given.
        std::ranges::copy_if(pool, std::back_inserter(ofHero),
                             [&](const auto* card) { return card->entity_id == hero; });
        if (!ofHero.empty()) return DrawCard(ofHero, chance);
        Logger::Error(MetaErrorCodes::Rewards, "Gacha character focus is empty.", box.id);
    }
    return DrawCard(pool, chance);
}

// The number of cards, with a chance of one more for the fraction.
int DrawCount(const GachaBoxTemplate& box, const CharacterCardRarityTemplate& rarity,
              Chance& chance) {
    const float expected = GetExpectedCards(box, rarity, box.cardsCount);
    const float whole = std::floor(expected);
    const float fraction = expected - whole;
    // With 2.3 expected cards this gives 2, and 3 in about three draws of ten. The test for a
    // fraction above 0 keeps a draw of exactly 0 from adding a card to a whole number.
    const bool oneMore = fraction > 0 && chance.Range(0.0f, 1.0f) <= fraction;
    return std::max(static_cast<int>(whole) + oneMore, GetLeastCards(box, rarity));
}

// Only reports; the drop goes on. With promises of 3 and 4 in a box of 5, the rarer kind can take
// its 3 and leaves 2 for the other.
void CheckPromises(const GachaBoxTemplate& box) {
    int64_t promised = 0;
    for (const auto& cards : box.minCardCountPerRarity) promised += cards->count;
    if (promised <= box.cardsCount) return;
    Logger::Error(MetaErrorCodes::Rewards, "Forcing", promised, "cards with rarities, but only",
                  box.cardsCount, "cards in", box.name);
}

}  // namespace

void DropSomeCards(const GachaBoxTemplate& box, RewardingGroup& group) {
    CheckPromises(box);
    Chance& chance = group.Profile.Random();
    const Cards candidates = GetCandidates(box, group.Profile);
    int cardsLeft = box.cardsCount;
    for (const auto* rarity : group.Profile.ConfigCache().SortedRarityCardsDescending) {
        // Capped by what the rarer kinds have left, so the box never gives more than cardsCount,
        // even if promises ask for more.
        int count = std::min(DrawCount(box, *rarity, chance), cardsLeft);
        if (count < 1) continue;
        Cards pool;
        std::ranges::copy_if(candidates, std::back_inserter(pool), [&](const auto* card) {
            return card->leveling()->rarity_id == rarity->id;
        });
        if (pool.empty()) {  // newcomers get more common ones instead
            Logger::Info("No", rarity->name, "rarity cards found");
            continue;
        }
        // Taken off only once the pool is known to have cards; a rarity that was skipped leaves
        // its share in the budget for those after it.
        cardsLeft -= count;
        // Each round draws a card anew and gives a stack of it, cut to what remains: 7 cards with
        // stacks of 5 go out as 5 and 2. The loop needs stacks of at least 1 to come to an end.
        while (count > 0) {
            const CharacterCardTemplate* card = DrawCard(box, pool, chance);
            const int copies =
                std::min(GetCardStackSize(box, *rarity, chance.Range(0.0f, 1.0f)), count);
            RewardsSystem::RewardCharacterCard(card, copies, group);
            Logger::Info("Picked Card", card->name, "numCards", copies);
            count -= copies;
        }
    }
}

Cards GetCandidates(const GachaBoxTemplate& box, const PlayerProfile& profile) {
    const Limits limits = GetLimits(box, profile);
    Cards candidates;
    for (const auto* card : profile.ConfigCache().AllCharacterCards) {
        // Later code reads the leveling of each candidate without a check and relies on this line.
        if (!card->entity() || !card->leveling()) continue;
        const ArenaTemplate* arena = card->minArena();
        // Under a limit, a card that names no arena is left out; without a limit it stays in.
        if (limits.arena >= 0 && !(arena && arena->ordering <= limits.arena)) continue;
        if (limits.trophies >= 0 && !IsUnlockedAt(*card, limits.trophies)) continue;
        if (box.onlyExistingCharacters && !profile.Heroes.OwnsHero(*card->entity())) continue;
        candidates.push_back(card);
    }
    return candidates;
}

int GetLeastCards(const GachaBoxTemplate& box, const CharacterCardRarityTemplate& rarity) {
    int least = 0;
    for (const auto& promised : box.minCardCountPerRarity) {
        if (promised->rarity_id != rarity.id) continue;
        // Several entries for one rarity do not add up, the largest counts: 2 and 3 give 3. A
        // promise of 8 in a box of 5 is cut to 5.
        least =
            std::max(least, static_cast<int>(std::min<uint32_t>(promised->count, box.cardsCount)));
    }
    return least;
}

bool IsUnlockedAt(const CharacterCardTemplate& card, int trophies) {
    const TrophyDivision* division = card.minDivision();
    return division && division->minTrophies <= trophies;
}

int64_t DrawPlace(Chance& chance, int64_t total) {
    constexpr int64_t kMost = std::numeric_limits<int>::max();
    // With weights 3 and 1 the total is 4 and the place is 1 to 4. Larger totals are cut to the
    // greatest int, which the generator's range can still take.
    return 1 + chance.Range(0, static_cast<int>(std::min(total, kMost)));
}

}  // namespace grindle
