#include "meta/arenas/player_arena_seasons.h"

#include "config/rules/arenas.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/logging/logger.h"
#include "foundation/text/qz_lang.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewards_system.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

bool HasBegun(const ArenaSeasonTemplate& season, int cycle, DateTime now) {
    return season.startTime() <= now && cycle <= GetSeasonCycle(season, now);
}

}  // namespace

std::shared_ptr<RewardingGroup> PlayerArenaSeasons::UpdateSeason() {
    const DateTime now = UnixMsToDateTime(Profile().NowMs());
    const ArenaSeasonTemplate* season = FindCurrentSeason(Profile().ConfigCache(), now);
    const int cycle = season ? GetSeasonCycle(*season, now) : 0;
    if (season == PlayerSeason() && cycle == PlayerSeasonCycle()) return nullptr;
    const ArenaSeasonTemplate* ended = FindEndedSeason(season, cycle, now);
    Data().SetSeason(season);
    Data().cycle = cycle;
    Profile().MarkDirty();
    auto rewards = ended ? RewardSeason(*ended) : nullptr;
    if (season) {
        Logger::Info("New season / cycle reached season: " + season->id +
                     "  cycle: " + std::to_string(cycle));
    } else {
        Logger::Info("Season ended with no future seasons ? how?");
    }
    return rewards;
}

void PlayerArenaSeasons::BeginFirstSeason() {
    if (!PlayerSeason() && !std::as_const(*this).Data().leftSeason()) UpdateSeason();
}

// It was only the clock when what he was in is still to come. When the clock is right again, he
// goes on there.
const ArenaSeasonTemplate* PlayerArenaSeasons::FindEndedSeason(const ArenaSeasonTemplate* season,
                                                               int cycle, DateTime now) {
    const ArenaSeasonTemplate* before = PlayerSeason();
    const ArenaSeasonTemplate* left = std::as_const(*this).Data().leftSeason();
    const int leftCycle = std::as_const(*this).Data().leftCycle;
    if (before && !HasBegun(*before, PlayerSeasonCycle(), now)) {
        if (!left) SetLeft(before, PlayerSeasonCycle());
        return nullptr;
    }
    const bool isLeftToCome = left && !HasBegun(*left, leftCycle, now);
    if (isLeftToCome && !before) return nullptr;
    SetLeft(nullptr, 0);
    if (!left || isLeftToCome) return before;
    return left == season && leftCycle == cycle ? nullptr : left;
}

void PlayerArenaSeasons::SetLeft(const ArenaSeasonTemplate* season, int cycle) {
    Data().SetLeftSeason(season);
    Data().leftCycle = cycle;
}

std::shared_ptr<RewardingGroup> PlayerArenaSeasons::RewardSeason(
    const ArenaSeasonTemplate& season) {
    const CurrencyTemplate* currency = Profile().Monies.TrophiesCurrency();
    if (!currency) return nullptr;
    auto rewards = std::make_shared<RewardingGroup>(Profile());
    rewards->SetCategoryNameNewSteps(
        QZLang::Tran("season-ended", {{"season", season.name}}, "[season] ENDED!"));
    const int trophies = Profile().Monies.Trophies();
    const TrophyDivision* division = Profile().Arenas.TrophiesDivision();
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
    return GetSeasonCycleEnd(*season, PlayerSeasonCycle()) - UnixMsToDateTime(Profile().NowMs());
}

}  // namespace grindle
