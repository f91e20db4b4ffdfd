#pragma once

#include "config/meta/tournaments.h"

namespace grindle {

enum class TournamentTimeState { HIDDEN, TEASE, ACTIVE, ENDED };
TournamentTimeState GetState(const TournamentTemplate& tournament, DateTime now);
// Announced or open.
bool IsVisible(const TournamentTemplate& tournament, DateTime now);
DateTime GetEndTime(const TournamentTemplate& tournament);

// Each life costs more than the one before. The price is in the currency of the first.
int GetCostToBuyLife(const KnockoutTournamentTemplate& tournament, int livesBoughtAlready);
// Null when scores cannot be removed.
const Money* GetCostRemoveBadScores(const TrialCardTournamentTemplate& tournament,
                                    int removalsBoughtAlready);

}  // namespace grindle
