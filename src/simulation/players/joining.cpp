// Who joins, comes back and leaves. A player is an account; the relay's number only says who sends
// an input, and may belong to somebody else later.
#include "foundation/utils/lists.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_rules.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

// An account that is not told can be any.
bool IsAccount(const WorldPlayer& player, const std::string& varnel) {
    return varnel.empty() || player.Varnel().empty() || player.Varnel() == varnel;
}

}  // namespace

void WorldPlayers::OnRelayJoinInput(int playerId, Box<WorldPlayerTO> playerTO) {
    const bool identified = playerTO && !playerTO->varnel.empty();
    WorldPlayer* player =
        identified ? FindActiveOrLeftByVarnel(playerTO->varnel) : FindActiveOrLeft(playerId);
    if (!player && !playerTO) return;  // he will say himself who he is
    WorldPlayer& joined = Enter(player, playerId, std::move(playerTO));
    joined.IdentityFromRelay |= identified;
    Joined(joined, 0);
}

void WorldPlayers::OnJoinInput(int playerId, int team, const std::string& varnel,
                               Box<WorldPlayerTO> playerTO) {
    if (team < WorldSetup::FreeForAllTeam || team > World->Rules->NumberOfTeams()) {
        Log("OnJoinInput, no such team: ", team, " by ", playerId);
        return;
    }
    WorldPlayer* player = FindClaimed(playerId, varnel);
    if (player && !MayClaim(*player, playerId, varnel)) {
        World->IO->Report(playerId, "Player uid conflict vs varnel. uid:", playerId,
                          " existingVarnel: ", player->Varnel(), " newVarnel: ", varnel);
        return;
    }
    if (!player && !playerTO) return;  // known again once the record comes
    if (player && player->IdentityFromRelay) playerTO = nullptr;
    Joined(Enter(player, playerId, std::move(playerTO)), team);
}

// Whom a player means who says himself who he is: the one who has his number, unless that was
// somebody else, who has left.
WorldPlayer* WorldPlayers::FindClaimed(int playerId, const std::string& varnel) const {
    WorldPlayer* holder = FindActiveOrLeft(playerId);
    const bool isHolder =
        holder && (holder->IdentityFromRelay || !IsAway(*holder) || IsAccount(*holder, varnel));
    return isHolder ? holder : FindActiveOrLeftByVarnel(varnel);
}

// Nobody can become another who is here, or whom the relay knows.
bool WorldPlayers::MayClaim(const WorldPlayer& player, int playerId,
                            const std::string& varnel) const {
    if (player.Uid() == playerId) return player.IdentityFromRelay || IsAccount(player, varnel);
    return player.Uid() > 0 && !player.IdentityFromRelay && IsAway(player);
}

bool WorldPlayers::IsAway(const WorldPlayer& player) const {
    return Contains(left_, &player) || player.LastPlayerInputTime == FixedNumber::Zero;
}

// Among the active players, with a number that from now on is his alone.
WorldPlayer& WorldPlayers::Enter(WorldPlayer* known, int playerId, Box<WorldPlayerTO> playerTO) {
    WorldPlayer* holder = FindActiveOrLeft(playerId);
    if (holder && holder != known) holder->SetUid(++lastFormerUid_);
    if (known) {
        known->UpdateTO(std::move(playerTO));
        known->SetUid(playerId);
    } else {
        known = &Make(std::move(playerTO), playerId);
    }
    std::erase(left_, known);
    if (!Contains(active_, known)) active_.push_back(known);
    return *known;
}

void WorldPlayers::Joined(WorldPlayer& player, int team) {
    Log("OnJoinInput, ", player, " (", player.Uid(), ") varnel: ", player.Varnel(), "  [",
        player.GetVersionString(), "]");
    player.OnPlayerInput();
    if (IsUser(player)) user_ = &player;
    // Who has a team keeps it.
    TrySetTeam(player, player.Team != 0 ? player.Team : team);
}

void WorldPlayers::OnPlayerLeftInput(int playerId) {
    WorldPlayer* player = playerId > 0 ? FindActive(playerId) : nullptr;
    if (!player) {
        Logger::LogCh(WorldSetup::CH, "Player left UNKNOWN!!! uid:", playerId);
        return;
    }
    Logger::LogCh(WorldSetup::CH,
                  "Player left: " + player->Name() + " (" + std::to_string(playerId) + ")");
    if (player->IsFillerAi || !ChangeToInactivePlayerWhenLeaving) {
        Leave(*player);
    } else {
        player->LastPlayerInputTime = FixedNumber::Zero;
        player->AwaySince = World->Time();
    }
}

WorldPlayer& WorldPlayers::Join(Box<WorldPlayerTO> playerTO, int uid, int team) {
    WorldPlayer& player = Make(std::move(playerTO), uid);
    active_.push_back(&player);
    TrySetTeam(player, team);
    return player;
}

void WorldPlayers::Leave(WorldPlayer& player) {
    if (std::erase(active_, &player) == 0) return;
    left_.push_back(&player);
    ForceSetTeam(player, 0);
    for (const Ref<Entity>& entity : World->Entities->Entities()) {
        if (&entity->Owner == &player) entity->MarkForRemoval();
    }
}

}  // namespace grindle
