#pragma once

#include "config/meta/tournaments.h"
#include "config/root/game_config.h"

namespace grindle {

enum class TournamentTimeState { HIDDEN, TEASE, ACTIVE, ENDED };
TournamentTimeState GetState(const TournamentTemplate& tournament, DateTime now);
// Whether a tournament is announced or open.
bool IsVisible(const TournamentTemplate& tournament, DateTime now);
DateTime GetEndTime(const TournamentTemplate& tournament);
// Whether another round of it begins when it ends.
bool HasNextRound(const GameConfig& config, const TournamentTemplate& tournament);

// The price of another life, higher with each one bought, in the currency of the first.
int GetCostToBuyLife(const KnockoutTournamentTemplate& tournament, int livesBoughtAlready);
// The price of removing bad scores; null when they cannot be removed.
const Money* GetCostRemoveBadScores(const TrialCardTournamentTemplate& tournament,
                                    int removalsBoughtAlready);

}  // namespace grindle
