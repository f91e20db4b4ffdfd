/*
 * Moves the player from one season cycle to the next and pays for those that ended. UpdateSeason
 * compares three cycles: the one of today's date, the stored one, and one he left because the date
 * was set back. From these it decides whether he stays, returns, moves on unpaid or moves on with
 * rewards. Each stored cycle carries the date offset of its entry, by which its own time goes on.
 */
#include "meta/arenas/player_arena_seasons.h"

#include <algorithm>

#include "config/rules/arenas.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/logging/logger.h"
#include "foundation/text/qz_lang.h"
#include "foundation/utils/lists.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewards_system.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

DateTime GetBegin(const ArenaSeasonTemplate& season, int cycle) {
    // A season without a cycle length is one single cycle. Otherwise the begin is counted back
    // from the end: an end on day 21 and a length of 7 days give day 14.
    if (season.cycleDurationMsecs <= 0) return season.startTime();
    return GetSeasonCycleEnd(season, cycle) - season.cycleDuration();
}

}  // namespace

PlayerArenaSeasons::Cycle PlayerArenaSeasons::FindCycle(DateTime date) const {
    const ArenaSeasonTemplate* season = FindCurrentSeason(Profile().ConfigCache(), date);
    return {season, season ? GetSeasonCycle(*season, date) : 0};
}

DateTime PlayerArenaSeasons::DateOfCycle() const {
    return Profile().DateBy(Read().dateAheadMsecs);
}

std::shared_ptr<RewardingGroup> PlayerArenaSeasons::UpdateSeason() {
    const DateTime date = Profile().Date();
    const Cycle today = FindCycle(date);
    if (today == Current()) return nullptr;
    const auto hasBegun = [date](const Cycle& cycle) {
        return cycle.season && GetBegin(*cycle.season, cycle.number) <= date;
    };
    // Has to come before the stored cycle is read, as it may replace it.
    if (hasBegun(Left())) ComeBack();
    const Cycle before = Current();
    // Only the date has been set, so it goes on as long as it would have.
    const bool goesOn = hasBegun(before) && before == FindCycle(DateOfCycle());
    // Someone who entered with no offset and then sets the device a week ahead has a new cycle by
    // today's date, but by his stored offset still the old one, so nothing ends.
    if (today == before || goesOn) return nullptr;
    if (before.season && !hasBegun(before)) Leave();
    Enter(today);
    // End gets the old cycle as a copy, since Enter has overwritten the stored one. A cycle that
    // has not begun by today's date is left without pay.
    return hasBegun(before) ? End(before) : nullptr;
}

void PlayerArenaSeasons::BeginFirstSeason() {
    // With no season stored, UpdateSeason has nothing to end and returns null, so no reward is
    // dropped here.
    if (!PlayerSeason() && !Left().season) UpdateSeason();
}

void PlayerArenaSeasons::Enter(const Cycle& cycle) {
    Data().SetSeason(cycle.season);
    Data().cycle = cycle.number;
    Data().dateAheadMsecs = Profile().DateAheadMsecs();
    if (cycle.season) {
        Logger::Info("New season / cycle reached season: " + cycle.season->id +
                     "  cycle: " + std::to_string(cycle.number));
    } else {
        Logger::Info("Season ended with no future seasons ? how?");
    }
}

// What he was in is still to come. If the date is set right again, he goes on there.
void PlayerArenaSeasons::Leave() {
    // The first cycle he left is kept, even if the date is set back again from the next one.
    if (Left().season) return;
    Data().SetLeftSeason(PlayerSeason());
    Data().leftCycle = PlayerSeasonCycle();
    Data().leftDateAheadMsecs = Read().dateAheadMsecs;
}

void PlayerArenaSeasons::ComeBack() {
    Data().SetSeason(Left().season);
    Data().cycle = Left().number;
    Data().dateAheadMsecs = Read().leftDateAheadMsecs;
    Data().SetLeftSeason(nullptr);
}

// A cycle pays once, however often the date is set.
std::shared_ptr<RewardingGroup> PlayerArenaSeasons::End(const Cycle& cycle) {
    constexpr size_t kRemembered = 10;
    Data().SetLeftSeason(nullptr);
    auto& paid = Data().paid;
    // Paid cycles are recognised by season and begin, not by their number. An entry in paidMsecs
    // has no season and matches by its begin alone.
    const int64_t begin = DateTimeToUnixMs(GetBegin(*cycle.season, cycle.number));
    const bool isPaid = std::ranges::any_of(paid, [&](const auto& other) {
        return other && other->season_id == cycle.season->id && other->beginMsecs == begin;
    });
    if (isPaid || Contains(Read().paidMsecs, begin)) return nullptr;
    // Noted before the rewards are made, so the cycle counts as paid even when RewardSeason
    // returns null.
    PaidCycleTO& added = paid.emplace_back().Make();
    added.season_id = cycle.season->id;
    added.beginMsecs = begin;
    // The eleventh entry pushes out the oldest.
    if (paid.size() > kRemembered) paid.erase(paid.begin());
    return RewardSeason(*cycle.season);
}

void PlayerArenaSeasons::CorrectTimes(const ClockStep& step) {
    if (!RecordOf(Profile()).arenaSeasons) return;
    Data().dateAheadMsecs = step.CorrectDateAhead(Read().dateAheadMsecs);
    Data().leftDateAheadMsecs = step.CorrectDateAhead(Read().leftDateAheadMsecs);
}

std::shared_ptr<RewardingGroup> PlayerArenaSeasons::RewardSeason(
    const ArenaSeasonTemplate& season) {
    const CurrencyTemplate* currency = Profile().Monies.TrophiesCurrency();
    if (!currency) return nullptr;
    auto rewards = std::make_shared<RewardingGroup>(Profile());
    rewards->SetCategoryNameNewSteps(
        QZLang::Tran("season-ended", {{"season", season.name}}, "[season] ENDED!"));
    // Read before the reset below, because the reward tier goes by the trophies he ended with.
    const int trophies = Profile().Monies.Trophies();
    const TrophyDivision* division = Profile().Arenas.TrophiesDivision();
    // Below 0 means that this division resets nothing. From 1200 trophies and a reset to 1000
    // comes a change of -200.
    const int left = division ? division->seasonCurrencyResetsTo : -1;
    if (left >= 0 && left != trophies) {
        Money change;
        change.SetCurrency(currency);
        change.amount = left - trophies;
        RewardsSystem::RewardMoney(change, nullptr, *rewards);
    }
    if (const ArenaSeasonRewardTier* tier = GetRewardTier(season, trophies)) {
        for (const auto& reward : tier->rewards) {
            RewardsSystem::ClaimRewards(reward.Get(), nullptr, *rewards);
        }
    }
    rewards->Finish(season.id);
    return rewards;
}

// Each round starts from the result of the last: 1200 may fall to 1000, and a second round takes
// the reset of the division that 1000 belongs to. Nothing is stored.
int PlayerArenaSeasons::SquishUsingSeason(int trophies, int numberOfTimes) const {
    for (int time = 0; time < numberOfTimes; ++time) {
        const auto* division = Profile().ConfigCache().GetTrophyDivisionByTrophies(trophies);
        if (!division || division->seasonCurrencyResetsTo < 0) break;
        trophies = division->seasonCurrencyResetsTo;
    }
    return trophies;
}

std::optional<std::chrono::milliseconds> PlayerArenaSeasons::GetTimeRemainingToSeasonEnd() const {
    const ArenaSeasonTemplate* season = PlayerSeason();
    if (!season || season->cycleDurationMsecs <= 0) return std::nullopt;  // without end
    const DateTime own = DateOfCycle(), today = Profile().Date();
    // UpdateSeason keeps him while either date lies in the cycle, so the earlier one tells the
    // true end. With 2 hours left by his own date and 1 by today's, 2 are shown. Once today's date
    // is outside, his own decides.
    const DateTime date = FindCycle(today) == Current() ? std::min(own, today) : own;
    return GetSeasonCycleEnd(*season, PlayerSeasonCycle()) - date;
}

}  // namespace grindle
