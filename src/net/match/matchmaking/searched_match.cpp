#include "net/match/matchmaking/searched_match.h"

#include "config/meta/arenas.h"
#include "config/meta/tournaments.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "config/transfer/match.h"
#include "foundation/utils/lists.h"

namespace grindle {

bool IsAnswerTo(const WorldSetupTO& search, const WorldSetupTO& found, const GameConfig& config) {
    const auto& settings = config.multiplayerConfig;
    const auto isTold = [&](const char* key) {
        return settings && settings->vexaSyncShardFormat.find(key) != std::string::npos;
    };
    if (isTold("[arena]") && found.arena_id != search.arena_id) return false;
    if (isTold("[tournament]") && found.tournament_id != search.tournament_id) return false;
    const ArenaTemplate* arena = found.arena();
    const TournamentTemplate* tournament = found.tournament();
    if (!arena && !tournament) return found.level_id == search.level_id;
    return (!arena || Contains(arena->levels(), found.level())) &&
           (!tournament || Contains(tournament->levels(), found.level()));
}

}  // namespace grindle
