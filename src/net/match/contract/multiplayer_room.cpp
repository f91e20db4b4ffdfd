#include "net/match/contract/multiplayer_room.h"

#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"

namespace grindle {

int MaxPlayersOf(const WorldSetupTO* setup) {
    const LevelTemplate* level = setup ? setup->level() : nullptr;
    return level && level->ruleset() ? level->ruleset()->maxPlayers : 0;
}

}  // namespace grindle
