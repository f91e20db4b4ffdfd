/*
 * Holds the rules for match rewards, trophy changes, boosters and rewarded videos. The functions
 * take settings, player data and the current time as arguments and keep nothing between calls.
 * Only CountVideoAdWatched writes, and what it writes to the player's record is what GetViewsLeft
 * reads later. Both decide by HasRunningWindow, so they agree on when a window is over.
 */
#include "config/rules/bonuses.h"

#include <algorithm>
#include <cmath>

#include "foundation/math/rounding.h"

namespace grindle {
namespace {

bool HasRunningWindow(const VideoAdsSettings& settings, const PlayerVideoAdsTO& player,
                      DateTime now) {
    // A start of 0 means that no window was ever opened.
    return player.restrictedViewsStartedMsecs != 0 &&
           now - player.restrictedViewsStarted() < settings.restrictionDuration();
}

}  // namespace

bool EarnsMatchRewards(const MetaConfig& config, float secondsPlayed, float matchSeconds) {
    // Both limits must be reached. The percentage is a fraction: 0.5 of a match of 300 seconds
    // asks for 150.
    return secondsPlayed >= config.minPlaytimeSecsForLevelReward &&
           secondsPlayed >= config.minPlaytimePercentForLevelReward * matchSeconds;
}

float GetGuildieMatchBonus(const MetaConfig& config, int guildMembers) {
    const auto& multipliers = config.guildieMatchBonusMultipliers;
    if (guildMembers < 2 || multipliers.empty()) return 0;
    // The entry at index 1 is for two members. Larger groups use the last entry: five members with
    // three entries get index 2.
    const size_t index = std::min(static_cast<size_t>(guildMembers), multipliers.size()) - 1;
    return std::max(multipliers[index], 0.0f);
}

int ScaleRatingChange(const TrophyDivision& division, int change, std::optional<bool> won) {
    if (!won) return change;
    return RoundToInt(static_cast<float>(change) *
                      (*won ? division.winnersTrophyMultiplier : division.losersTrophyMultiplier));
}

int GetTrophiesForRatingChange(const TrophyDivision& division, int change,
                               std::optional<bool> won) {
    change = ScaleRatingChange(division, change, won);
    // The minimum applies after scaling. A loss of 1 at a multiplier of 0.3 rounds to 0 and so
    // earns the minimum too.
    return change >= 0 ? std::max(change, division.winnersMinTrophyAward) : change;
}

bool IsFirstWinBonusDue(const FirstWinBonusConfig& config, int64_t lastClaimMsecs,
                        int64_t serverMsecs) {
    constexpr double kMsecsPerHour = 3600000;
    // Strictly later: at the exact end of the wait the bonus is not due yet.
    return static_cast<double>(serverMsecs) >
           static_cast<double>(lastClaimMsecs) + config.resetHours * kMsecsPerHour;
}

int GetBoosterPlaces(const Settings& settings) {
    return static_cast<int>(std::ceil(std::max(settings.maxActiveBoosters, 0.0f)));
}

bool IsValid(const BoosterTO& booster, int64_t serverMsecs) {
    const BoosterTemplate* kind = booster.template_();
    if (!kind || (kind->battlesCount > 0 && booster.battlesCount >= kind->battlesCount)) {
        return false;
    }
    // No positive life time means no time limit. A booster started at 1000 that lives 500 ms works
    // from 1000 to 1499, and not before its start.
    return kind->lifeTimeMs <= 0 || (booster.startedTime <= serverMsecs &&
                                     booster.startedTime > serverMsecs - kind->lifeTimeMs);
}

bool IsUnrestricted(const VideoAdsSettings& settings) {
    return settings.restrictionAmount < 1 || settings.restrictionDurationMsecs <= 0;
}

int GetViewsLeft(const VideoAdsSettings& settings, const PlayerVideoAdsTO& player, DateTime now) {
    // Outside a window the stored count is out of date, so the full amount applies.
    return HasRunningWindow(settings, player, now) ? player.restrictedViewsLeft
                                                   : settings.restrictionAmount;
}

void CountVideoAdWatched(const VideoAdsSettings& settings, PlayerVideoAdsTO& player, DateTime now) {
    // Only the first video of a window sets its start; later ones do not extend it. With an amount
    // of 5, that first video leaves 4.
    if (!HasRunningWindow(settings, player, now)) {
        player.restrictedViewsLeft = settings.restrictionAmount;
        player.restrictedViewsStartedMsecs = now.time_since_epoch().count();
    }
    player.restrictedViewsLeft = std::max(player.restrictedViewsLeft - 1, 0);
}

}  // namespace grindle
