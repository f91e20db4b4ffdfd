#pragma once

#include <functional>

namespace grindle {

class WorldResult;
struct MatchMakingConfig;
struct WorldPlayerTO;

// The rating that the user has after a match: he gains more against the stronger. Every other team
// counts, with the average of its players.
int CalcSkillRatingTransfer(const WorldResult& result, const MatchMakingConfig& config,
                            int currentRating,
                            const std::function<int(const WorldPlayerTO&)>& readRating);

}  // namespace grindle
