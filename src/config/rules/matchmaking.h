#pragma once

#include <string_view>

#include "config/meta/arenas.h"
#include "config/root/settings.h"

namespace grindle {

// What a rating gains or loses by a result against one other team: `score` is 1 for a win, 0.5 for
// a draw and 0 for a loss. Other teams count as no further away than the configured range; without
// a range, nothing changes hands.
float GetRatingTransfer(const MatchMakingConfig& config, float own, float other, float score);

// The ratings that a player may be matched with.
struct RatingWindow {
    int lowest;
    int highest;
};
RatingWindow GetRatingWindow(const MatchMakingConfig& config, const TrophyDivision* division,
                             int trophies);

// The service that runs an account's matches, where several share the players; else Unknown.
// Without an account the random number decides, for as long as the profile keeps the answer.
MultiplayerMode GetAbTestingMode(const MultiplayerConfig& config, std::string_view accountId,
                                 uint32_t random);

}  // namespace grindle
