/*
 * Opens boxes and tells beforehand what they may hold. ClaimGachBox gives the drawn prizes first,
 * then the fixed reward, then the counted sets, and leaves the random cards to DropSomeCards;
 * everything lands in one RewardingGroup, which also counts how deep boxes are nested.
 * GetCardRarityCounts and AreCardsAtBest give nothing and use no chance, but they start from the
 * same candidates as the real drop, so what the player is shown follows the same limits.
 */
#include "meta/economy/gacha_boxes_system.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <string>

#include "config/rules/boxes.h"
#include "engine/math/chance.h"
#include "foundation/logging/logger.h"
#include "foundation/text/parsing.h"
#include "meta/economy/card_drop.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/rewards_system.h"
#include "meta/meta_errors.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

using Prizes = std::vector<const GachaPrizeTemplate*>;

// Boxes lie inside each other no deeper than this in any data that could be built.
constexpr int kDeepestBox = 8;

// Counts a box as open for as long as it lives.
class OpenBox {
  public:
    explicit OpenBox(RewardingGroup& group) : group_(group) { ++group.OpenBoxes; }
    // A copy would take its box off the count a second time when it is destroyed.
    OpenBox(const OpenBox&) = delete;
    OpenBox& operator=(const OpenBox&) = delete;
    ~OpenBox() { --group_.OpenBoxes; }

  private:
    RewardingGroup& group_;
};

Prizes GetGachaPrizes(const GameConfigCache& config, std::string_view setIds) {
    Prizes prizes;
    for (const std::string& id : SplitByComma(setIds)) {
        const auto& set = config.GachaPrizesOf(id);
        if (set.empty()) Logger::Warn("No matching gacha price id:", id);
        // The sets are joined into one pool, so their prizes compete by weight with each other. An
        // unknown id adds nothing and does not stop the rest.
        prizes.insert(prizes.end(), set.begin(), set.end());
    }
    return prizes;
}

// Gives one prize of the sets, and one of the set that it leads to, and so on.
void ClaimGachaPrizeSet(std::string_view setIds, const ValueModifiers* modifiers,
                        RewardingGroup& group) {
    PlayerProfile& profile = group.Profile;
    std::set<std::string_view> visited;
    while (!setIds.empty()) {
        const GachaPrizeTemplate* prize = ChooseFromWeight(
            GetGachaPrizes(profile.ConfigCache(), setIds),
            [](const GachaPrizeTemplate& candidate) { return candidate.weight; },
            [&](int64_t total) { return DrawPlace(profile.Random(), total); });
        // No prize could be chosen, for instance because no set was found; the chain ends, and
        // what it gave before stays given.
        if (!prize) return;
        Logger::Info("Gacha prize picked:", prize->id, "of set:", prize->gachaSetId);
        RewardsSystem::ClaimRewards(prize->reward.Get(), modifiers, group);
        // Checked after the prize has been given. The first set is not in visited, so a set whose
        // prize leads back to itself gives two prizes before the chain is stopped. An empty child
        // id passes here and ends the loop.
        if (!visited.insert(prize->childGachaSetId).second) {
            Logger::Error(MetaErrorCodes::Rewards, "Recursive gacha prize set claiming detected @",
                          setIds, " childId:", prize->childGachaSetId);
            return;
        }
        setIds = prize->childGachaSetId;
    }
}

}  // namespace

void GachaBoxesSystem::ClaimGachBox(const GachaBoxTemplate& box, const ValueModifiers* modifiers,
                                    RewardingGroup& group) {
    // The count lives in the group because boxes inside boxes share it. It is tested before this
    // box is added, so eight may be open at once and a ninth gives nothing.
    if (group.OpenBoxes == kDeepestBox) {
        Logger::Error(MetaErrorCodes::Rewards, "Boxes lead back to themselves:", box.id);
        return;
    }
    const OpenBox open(group);
    Logger::Info("Claiming gacha box:", box.id);
    for (const std::string& setIds : box.outputSetIds) ClaimGachaPrizeSet(setIds, modifiers, group);
    RewardsSystem::ClaimRewards(box.reward.Get(), modifiers, group);
    for (const auto& set : box.outputSetsWithCounts) {
        for (uint32_t i = 0; i < set->count; ++i) ClaimGachaPrizeSet(set->setId, modifiers, group);
    }
    if (DropsCards(box)) DropSomeCards(box, group);
    // The group may hold rewards from before this box, and these mark the profile as well.
    if (group.HasRewards()) group.Profile.MarkDirty();
}

const GachaBoxTemplate* GachaBoxesSystem::RollGachBoxDrop(
    PlayerProfile& profile, const List<Box<GachaBoxDropTemplate>>& drops) {
    return RollGachaBoxDrop(drops, profile.Random().Range(0.0f, 1.0f));
}

int GachaBoxesSystem::GetCardRarityCounts(const PlayerProfile& profile, const GachaBoxTemplate& box,
                                          CardCounts& countsByRarity) {
    int total = 0;
    if (box.reward) {
        for (const auto& gift : box.reward->cards) {
            const CharacterCardTemplate* card = gift->card();
            if (!card || !card->leveling()) continue;
            // A rarity that is new to the map starts at 0, so counts from an earlier call are kept
            // and added to.
            countsByRarity[card->leveling()->rarity()] += gift->count;
            total += gift->count;
        }
    }
    if (!DropsCards(box)) return total;
    total += box.cardsCount;
    const auto candidates = GetCandidates(box, profile);
    for (const auto* rarity : profile.ConfigCache().SortedRarityCardsDescending) {
        const bool canBeHad = std::ranges::any_of(candidates, [rarity](const auto* card) {
            return card->leveling()->rarity_id == rarity->id;
        });
        // A rarity without candidates is left out, as the drop would skip it too.
        if (!canBeHad) continue;
        const int expected = static_cast<int>(std::floor(GetExpectedCards(box, *rarity, total)));
        // Fractions are rounded down but promises still hold: 2.7 expected cards show as 2, or as
        // 3 if the box promises 3. The counts may thus add up to less than the total returned.
        const int count = std::max(expected, GetLeastCards(box, *rarity));
        if (count > 0) countsByRarity[rarity] += count;
    }
    return total;
}

bool GachaBoxesSystem::AreCardsAtBest(const PlayerProfile& profile, const GachaBoxTemplate& box) {
    if (!DropsCards(box)) return false;
    const auto candidates = GetCandidates(box, profile);
    // all_of is true for an empty list, so a box without candidates is ruled out first; it has no
    // cards that could be at their best.
    return !candidates.empty() && std::ranges::all_of(candidates, [&](const auto* card) {
        return profile.CharacterCards.IsAtBest(*card);
    });
}

}  // namespace grindle
