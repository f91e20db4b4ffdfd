/*
 * Takes the whole list out of the config before refilling it, so the loop doesn't walk a list that
 * grows under it, and sets rounds to 0, so a second call writes nothing twice.
 */
#include "tournament_rounds.h"

#include <utility>

#include "config/meta/tournaments.h"
#include "foundation/time/time_form.h"

namespace grindle {

void WriteTournamentRounds(GameConfig& config) {
    for (auto& source : std::exchange(config.tournaments, {})) {
        const int rounds = std::exchange(source->rounds, 0);
        const std::string id = source->id;
        for (int round = 0; round < rounds; ++round) {
            source->id = id + UtcText("-%Y-%m-%d", source->startDateTime());
            config.tournaments.push_back(source);
            source->startDateTimeMsecs += source->durationMsecs;
        }
        // Without rounds the id stays bare, with no day added.
        if (rounds == 0) config.tournaments.push_back(std::move(source));
    }
}

}  // namespace grindle
