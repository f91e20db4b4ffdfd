/*
 * Picks the left team first and derives the right one from it: left 2 gives right 1, any other
 * left gives 2.
 */
#include "match/hud/payload/tug_of_war_sides.h"

#include "simulation/level/level_payload_manager.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

TugOfWarSides::TugOfWarSides(const LevelPayloadManager& manager, const WorldScenoHooks& hooks)
    : left(manager.IsSingleDirection() ? 1 : hooks.UserOrSpectateTeam()),
      right(left == 2 ? 1 : 2) {}

}  // namespace grindle
