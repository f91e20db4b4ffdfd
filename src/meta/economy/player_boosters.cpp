/*
 * Keeps the player's boosters, from the stored ids that he has bought to the running ones that
 * change his values. Buy offers a purchase that ends in Add; StartBooster moves one stored id into
 * the active list, where the clock and the count of battles decide through IsValid how long it
 * runs. Active entries may outlive their use until CleanUpExpiredBoosters removes them, so readers
 * filter with IsValidNow instead of trusting the list. Checks go through Read(), changes through
 * Data().
 */
#include "meta/economy/player_boosters.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "config/meta/gear_levels.h"
#include "config/rules/bonuses.h"
#include "config/rules/levels.h"
#include "config/rules/money.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/math/nearest_int.h"
#include "foundation/utils/lists.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

// Whether more experience would count for any hero. A card may let them learn more later.
bool CanAnyLearn(const PlayerHeroes& heroes) {
    return std::ranges::any_of(heroes.GetHeroes(), [](const auto& hero) {
        const auto* kind = As<CharacterEntityTemplate>(hero->template_());
        // Probes with a single point: if even 1 more experience would be cut off by the level or
        // the caps, the hero cannot learn now.
        return kind && GetCappedXpGain(kind->leveling(), hero->heroLevel, hero->heroXP, 1,
                                       hero->heroLevelCap, hero->heroXPCap) > 0;
    });
}

}  // namespace

std::vector<const BoosterTemplate*> PlayerBoosters::StoredBoosters() const {
    return Profile().Config().GetBoostersList(Read().storedBoosters_id);
}

int PlayerBoosters::MaxActiveBoosters() const {
    return GetBoosterPlaces(OrDefault(Profile().Config().Settings));
}

bool PlayerBoosters::IsOfUse(const BoosterTemplate& booster) const {
    const CurrencyTemplate* xp = Profile().ConfigCache().GetCurrency("heroXp");
    const auto isXp = [&](const auto& modifier) { return xp && modifier->tag_id == xp->modTag_id; };
    const bool bringsOnlyXp = booster.passiveEffects_id.empty() && !booster.modifiers.empty() &&
                              std::ranges::all_of(booster.modifiers, isXp);
    // Only a booster that brings experience and nothing else can be useless. One with a further
    // modifier or a passive effect stays of use when no hero can learn, and so does one without
    // any modifiers.
    return !bringsOnlyXp || CanAnyLearn(Profile().Heroes);
}

Purchase PlayerBoosters::Buy(const BoosterTemplate& booster, int priceIndex) {
    if (!IsOfUse(booster)) return {};
    // The index comes from the caller; outside the list of prices it yields an empty purchase
    // instead of a read past the end.
    if (priceIndex < 0 || !Exists(booster.prices, priceIndex)) return {};
    return Purchase(booster.prices[priceIndex].Get(), booster.id, "booster",
                    [this, &booster](RewardingGroup&) { Add(booster); });
}

void PlayerBoosters::Add(const BoosterTemplate& booster) {
    // Ids may repeat: each entry is one booster that can be started once.
    Data().storedBoosters_id.push_back(booster.id);
}

const BoosterTO* PlayerBoosters::StartBooster(const BoosterTemplate& booster) {
    // Comes before the places are counted, and before the new entry joins the list.
    CleanUpExpiredBoosters();
    const int index = IndexOf(Read().storedBoosters_id, booster.id);
    // Both conditions are tested before anything is erased, so a refused start leaves the stored
    // booster where it was.
    if (std::ssize(FindActiveBoosters()) >= MaxActiveBoosters() || index < 0) return nullptr;
    auto& stored = Data().storedBoosters_id;
    // Takes out a single entry; further boosters with the same id stay stored.
    stored.erase(stored.begin() + index);
    BoosterTO started;
    started.template_id = booster.id;
    started.startedTime = Profile().NowMs();
    const BoosterTO* added = Data().activeBoosters.emplace_back(std::move(started)).Get();
    Profile().AnalyticalEvent.Dispatch(AnalyticEvent::CreateCollect(booster.id, "booster"));
    return added;
}

bool PlayerBoosters::IsValidNow(const BoosterTO& booster) const {
    return IsValid(booster, Profile().NowMs());
}

std::vector<const BoosterTO*> PlayerBoosters::FindActiveBoosters() const {
    std::vector<const BoosterTO*> active;
    for (const auto& booster : Read().activeBoosters) {
        // One that the game had lost comes back beside those that were started meanwhile.
        if (std::ssize(active) == MaxActiveBoosters()) break;
        if (IsValidNow(*booster)) active.push_back(booster.Get());
    }
    return active;
}

bool PlayerBoosters::CleanUpExpiredBoosters() {
    // A booster that the game has lost may be known again tomorrow. One that lies ahead of the
    // clock began before a service set that back.
    const auto isOver = [&](const auto& booster) {
        return booster->template_() && booster->startedTime <= Profile().NowMs() &&
               !IsValidNow(*booster);
    };
    // Looks first, so that Data() is touched only if there is something to remove. The result
    // tells the caller whether the list has changed.
    if (std::ranges::none_of(Read().activeBoosters, isOver)) return false;
    std::erase_if(Data().activeBoosters, isOver);
    return true;
}

void PlayerBoosters::IncrementBattleCount() {
    for (auto& booster : Data().activeBoosters) {
        // The sum is made in 64 bits, since adding 1 to the greatest int would overflow;
        // NearestInt brings it back to an int.
        booster->battlesCount = NearestInt(int64_t{booster->battlesCount} + 1);
    }
}

void PlayerBoosters::AddActiveModifiersToList(List<Box<ValueModifier>>& modifiers) const {
    for (const BoosterTO* booster : FindActiveBoosters()) {
        // Relies on IsValidNow turning down boosters whose template is not known, as the template
        // is used without a check.
        const auto& added = booster->template_()->modifiers;
        modifiers.insert(modifiers.end(), added.begin(), added.end());
    }
}

// Counts the stored boosters that are worth starting now, and is 0 while all places are taken. Say
// the stored keys are a, a, b and an empty one, and b is running: a counts once, b not at all and
// the empty one once, which makes 2 if there are at least two places.
int PlayerBoosters::GetRoosterCount() const {
    int running = 0;
    // Boosters that share a key do not add up.
    const auto runs = [&](const std::string& stackKey) {
        return std::ranges::any_of(Read().activeBoosters, [&](const auto& booster) {
            return IsValidNow(*booster) && booster->template_()->stackKey == stackKey;
        });
    };
    for (const auto& booster : Read().activeBoosters) running += IsValidNow(*booster);
    if (running >= MaxActiveBoosters()) return 0;

    const auto& stored = Read().storedBoosters_id;
    int count = 0;
    for (size_t i = 0; i < stored.size(); ++i) {
        const BoosterTemplate* booster = Profile().Config().GetBoosterById(stored[i]);
        if (!booster || !IsOfUse(*booster)) continue;
        // Of several stored boosters with one key, the first stands for all. For i = 0 the range
        // is empty, and none_of is true.
        const bool isFirst = std::none_of(stored.begin(), stored.begin() + i, [&](const auto& id) {
            const BoosterTemplate* earlier = Profile().Config().GetBoosterById(id);
            return earlier && earlier->stackKey == booster->stackKey;
        });
        // An empty key shares with nobody, so each such booster counts.
        if (booster->stackKey.empty() || (isFirst && !runs(booster->stackKey))) ++count;
    }
    return std::min(count, MaxActiveBoosters());
}

void PlayerBoosters::CorrectTimes(const ClockStep& step) {
    // Returns early so that Data() is not called when there is nothing to shift.
    if (Read().activeBoosters.empty()) return;
    for (auto& booster : Data().activeBoosters) {
        booster->startedTime = step.Correct(booster->startedTime);
    }
}

void PlayerBoosters::DebugExpireBoosters() {
    // Goes first for two reasons: the loop below needs a template for each entry, and a booster
    // with neither a battle limit nor a lifetime could not be made to expire by changing its
    // numbers, so it is removed outright.
    std::erase_if(Data().activeBoosters, [](const auto& booster) {
        const BoosterTemplate* kind = booster->template_();
        return !kind || (kind->battlesCount <= 0 && kind->lifeTimeMs <= 0);
    });
    for (auto& booster : Data().activeBoosters) {
        booster->battlesCount = booster->template_()->battlesCount;
        booster->startedTime = 100;
    }
}

}  // namespace grindle
