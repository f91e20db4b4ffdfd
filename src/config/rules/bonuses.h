#pragma once

#include "config/meta/arenas.h"
#include "config/meta/gear_levels.h"
#include "config/meta/shop.h"
#include "config/root/settings.h"
#include "config/transfer/match.h"
#include "config/transfer/profile.h"

namespace grindle {

// Whether the player was in a match for long enough to be paid.
bool EarnsMatchRewards(const MetaConfig& config, float secondsPlayed, float matchSeconds);

// By how much the bonus currency grows when members of one guild play together; the player counts.
float GetGuildieMatchBonus(const MetaConfig& config, int guildMembers);

// What a change of the rating is worth in a division. `won` is none for a draw.
int ScaleRatingChange(const TrophyDivision& division, int change, std::optional<bool> won);
// What a change of the rating does to the trophies: whoever does not lose any gets at least the
// division's minimum, whatever the result.
int GetTrophiesForRatingChange(const TrophyDivision& division, int change, std::optional<bool> won);

bool IsFirstWinBonusDue(const FirstWinBonusConfig& config, int64_t lastClaimMsecs,
                        int64_t serverMsecs);

// How many boosters can work at once. Half a place is one, too.
int GetBoosterPlaces(const Settings& settings);
// Whether a booster still works.
bool IsValid(const BoosterTO& booster, int64_t serverMsecs);

// How many more videos pay now. The time for them starts with the first one that is watched.
bool IsUnrestricted(const VideoAdsSettings& settings);
int GetViewsLeft(const VideoAdsSettings& settings, const PlayerVideoAdsTO& player, DateTime now);
void CountVideoAdWatched(const VideoAdsSettings& settings, PlayerVideoAdsTO& player, DateTime now);

}  // namespace grindle
