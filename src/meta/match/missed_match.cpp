#include "meta/match/missed_match.h"

#include "foundation/core/errors.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_group.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

MatchReport ReportOf(PlayerProfile& profile, const MatchJoinInfoTO& match,
                     const WorldResultTO& result) {
    MatchReport report;
    report.Setup = OrDefault(match.setup);
    report.Result = result;
    report.Team = MissedMatch::FindTeam(profile, match, result);
    if (report.Team == 0) throw Error("The result does not know the user.");
    return report;
}

}  // namespace

MissedMatch::MissedMatch(PlayerProfile& profile, const MatchJoinInfoTO& match,
                         const WorldResultTO& result)
    : profile_(profile),
      report_(ReportOf(profile, match, result)),
      result_(report_.Setup, report_.Result, report_.Team) {}

// The team is found by account and number: others may have written the player's account, but nobody
// else had his number.
int MissedMatch::FindTeam(PlayerProfile& profile, const MatchJoinInfoTO& match,
                          const WorldResultTO& result) {
    int found = 0;
    for (const auto& team : result.teams) {
        if (!team) continue;
        for (const auto& player : team->players) {
            if (!player || player->varnel != profile.Varnel()) continue;
            if (player->number == match.userNumber) return team->team;
            if (found == 0) found = team->team;
        }
    }
    return found;
}

std::string MissedMatch::Scores() const {
    return std::to_string(result_.UserTeamScore()) + " - " +
           std::to_string(result_.OtherTeamScore());
}

int MissedMatch::RewardTrophies() {
    RewardingGroup unseen(profile_);
    const int before = profile_.Monies.Trophies();
    profile_.Monies.RewardTrophies(result_, unseen, nullptr);
    return profile_.Monies.Trophies() - before;
}

}  // namespace grindle
