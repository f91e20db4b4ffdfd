#pragma once

#include <string>

#include "meta/match/match_report.h"
#include "meta/match/world_result.h"

namespace grindle {

class PlayerProfile;

// A match against others that the player has not seen to its end. Its result brings him trophies,
// and counts for his tournament.
class MissedMatch {
  public:
    // Throws when the result does not know him.
    MissedMatch(PlayerProfile& profile, const MatchJoinInfoTO& match, const WorldResultTO& result);
    MissedMatch(const MissedMatch&) = delete;

    // The team for which the player was in a match to its end; 0 when he was not.
    static int FindTeam(PlayerProfile& profile, const MatchJoinInfoTO& match,
                        const WorldResultTO& result);

    const MatchReport& Report() const { return report_; }
    const WorldResult& Result() const { return result_; }
    std::string Scores() const;  // the own one first
    // Gives the trophies, or takes them, and returns how many.
    int RewardTrophies();

  private:
    PlayerProfile& profile_;
    const MatchReport report_;
    const WorldResult result_;
};

}  // namespace grindle
