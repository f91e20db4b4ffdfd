/*
 * Places tournaments in time and prices their extras. All times derive from the start, the
 * duration and the teaser, so GetState, IsVisible and HasNextRound agree on when a tournament
 * ends. The two cost functions stand apart and take the number already bought from the caller.
 */
#include "config/rules/tournaments.h"

#include <algorithm>

#include "config/meta/rewards.h"
#include "foundation/math/nearest_int.h"

namespace grindle {

TournamentTimeState GetState(const TournamentTemplate& tournament, DateTime now) {
    const DateTime start = tournament.startDateTime();
    if (now < start - tournament.teaserDuration()) return TournamentTimeState::HIDDEN;
    if (now < start) return TournamentTimeState::TEASE;
    // Each bound belongs to the later state: at the very start it is ACTIVE, at the very end
    // ENDED.
    return now < GetEndTime(tournament) ? TournamentTimeState::ACTIVE : TournamentTimeState::ENDED;
}

bool IsVisible(const TournamentTemplate& tournament, DateTime now) {
    const TournamentTimeState state = GetState(tournament, now);
    return state == TournamentTimeState::TEASE || state == TournamentTimeState::ACTIVE;
}

DateTime GetEndTime(const TournamentTemplate& tournament) {
    return tournament.startDateTime() + tournament.duration();
}

bool HasNextRound(const GameConfig& config, const TournamentTemplate& tournament) {
    const DateTime end = GetEndTime(tournament);
    return std::ranges::any_of(config.tournaments, [&](const auto& other) {
        // Rounds are linked by an equal name and a start at the exact moment of the end; with a
        // gap between them there is no next round.
        return other && other->name == tournament.name && other->startDateTime() == end;
    });
}

int GetCostToBuyLife(const KnockoutTournamentTemplate& tournament, int livesBoughtAlready) {
    const Money* first = tournament.newLifeStartsAt.Get();
    if (!first) return 0;
    // From 100 with 50 more each time, two lives bought make the next cost 200. The product is
    // taken in 64 bits so that it cannot overflow.
    return NearestInt(first->amount +
                      int64_t{livesBoughtAlready} * tournament.eachLifeAfterwardsIsMore);
}

const Money* GetCostRemoveBadScores(const TrialCardTournamentTemplate& tournament,
                                    int removalsBoughtAlready) {
    const auto& costs = tournament.removeScoresCostEscalations;
    if (costs.empty()) return nullptr;
    const auto index = static_cast<size_t>(std::max(removalsBoughtAlready, 0));
    // Past the last step the price stays there: with three costs, five removals still give the
    // third.
    return costs[std::min(index, costs.size() - 1)].Get();
}

}  // namespace grindle
