/*
 * Answers who the user is from the world's players, and picks team colours from a table that
 * Inject must fill first.
 */
#include "match/runtime/world_sceno_hooks.h"

#include <cstdlib>

#include "config/root/game_config.h"
#include "config/ui/match.h"
#include "engine/container/container.h"
#include "engine/render/palette.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/players/world_players.h"

namespace grindle {

void WorldScenoHooks::Inject(Container& scope) {
    scope.Get(world_);
    teamColors_ = {palette::kNeutral, palette::kFriend, palette::kFoe};
    const auto& inGame = world_->Setup.Config.uiInGame;
    if (!inGame || !inGame->general) return;
    const auto& colours = inGame->general->teamColors;
    // Keeps at least three entries, since GetTeamColor takes a remainder by the size less two; a
    // shorter configured list replaces only the first defaults.
    teamColors_.resize(std::max(teamColors_.size(), colours.size()));
    for (size_t i = 0; i < colours.size(); ++i) {
        // Only the low 24 bits count: "FF3366CC" gives 0x3366CC.
        teamColors_[i] = Colour::Hex(
            static_cast<uint32_t>(std::strtoul(colours[i].c_str(), nullptr, 16)) & 0xFFFFFF);
    }
}

Entity* WorldScenoHooks::UserEntity() const {
    return world_->Players->UserEntity();
}
int WorldScenoHooks::UserTeam() const {
    return world_->Players->UserTeam();
}
int WorldScenoHooks::UserOrSpectateTeam() const {
    return world_->Players->UserOrSpectateTeam();
}

Colour WorldScenoHooks::GetTeamColor(int team, int myTeam) const {
    // Without a user, team 1 stands in as his; comparing with 0 would give neutrals the own
    // colour.
    if (team == (myTeam == 0 ? 1 : myTeam)) return teamColors_[1];
    if (team <= 0) return teamColors_[0];
    // With five colours, teams 3, 4 and 5 get entries 2, 3 and 4; team 6 gets 2 again.
    return teamColors_[2 + static_cast<size_t>(team) % (teamColors_.size() - 2)];
}

}  // namespace grindle
