// Who joins, comes back and leaves. Players write their own records, and everybody in a match can
// read them, so an account proves nothing: it belongs to the number that has brought it first, and
// the relay alone says who has which number. Whose program was killed comes back with another one:
// he gets his hero once the relay has said that the first is gone, or plays as somebody new.
#include <algorithm>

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

void WorldPlayers::OnRelayJoinInput(int playerId, Box<WorldPlayerTO> playerTO) {
    WorldPlayer* player = FindActiveOrLeft(playerId);
    if (player) player->HasNewLine = true;
    if (playerTO) {
        const std::string& account = playerTO->varnel;
        player = FindFor(playerId, account);
        // A player who was here before asks to join by himself, and knows that he was.
        if (!player && FindFirstByVarnel(account)) return;
    } else if (!player) {
        return;  // he will say himself who he is
    }
    const bool isTold = static_cast<bool>(playerTO);
    WorldPlayer& joined = Enter(player, playerId, std::move(playerTO));
    joined.HasNewLine = !isTold;
    Joined(joined, 0);
}

void WorldPlayers::OnJoinInput(int playerId, int team, const std::string& varnel,
                               Box<WorldPlayerTO> playerTO) {
    if (team < WorldSetup::FreeForAllTeam || team > World->Rules->NumberOfTeams()) {
        Log("OnJoinInput, no such team: ", team, " by ", playerId);
        return;
    }
    WorldPlayer* holder = FindActiveOrLeft(playerId);
    if (holder && !holder->HasNewLine && holder->Varnel() != varnel) {
        World->IO->Report(playerId, "Player uid conflict vs varnel. uid:", playerId,
                          " existingVarnel: ", holder->Varnel(), " newVarnel: ", varnel);
        return;
    }
    WorldPlayer* player = FindFor(playerId, varnel);
    if (!player && !playerTO) {  // somebody else has the account, or nobody knows it
        if (playerId == userNumber_) UserTeamJoinFailed.Dispatch();
        return;
    }
    WorldPlayer& joined = Enter(player, playerId, std::move(playerTO));
    if (holder && holder != &joined) {
        // The first whom a number leaves behind may come back with another one. Nobody after him
        // keeps a place, or one line could fill the match with people who are away.
        holder->HasGivenUpPlace = holder->HasUsedNumber;
        joined.HasUsedNumber = true;
    }
    joined.HasNewLine = false;
    Joined(joined, team);
}

// The player of a number that says this account is his; null for nobody who is known.
WorldPlayer* WorldPlayers::FindFor(int playerId, const std::string& varnel) const {
    WorldPlayer* holder = FindActiveOrLeft(playerId);
    if (holder && holder->Varnel() == varnel) return holder;
    const auto find = [&](auto matches) -> WorldPlayer* {
        const auto found = std::ranges::find_if(all_, [&](const auto& player) {
            return !varnel.empty() && player->Varnel() == varnel && matches(*player);
        });
        return found == all_.end() ? nullptr : found->get();
    };
    WorldPlayer* own = find([&](const auto& player) { return player.FirstUid == playerId; });
    return own ? own : find([](const auto& player) { return player.AwaySince.has_value(); });
}

// Puts a player among the active ones, with a number that from now on is his alone.
WorldPlayer& WorldPlayers::Enter(WorldPlayer* known, int playerId, Box<WorldPlayerTO> playerTO) {
    WorldPlayer* holder = FindActiveOrLeft(playerId);
    if (holder && holder != known) {  // the relay has given his number to somebody else
        holder->SetUid(++lastFormerUid_);
        if (!holder->AwaySince) GoAway(*holder);
    }
    if (known) {
        const bool wasAway = known->HasNewLine || known->AwaySince;
        if (wasAway && playerTO && !Equal(*playerTO, known->PlayerTO())) {
            known->UpdateTO(std::move(playerTO));
        }
        known->SetUid(playerId);
        known->HasGivenUpPlace = false;
    } else {
        for (const auto& other : all_) {
            if (other->FirstUid == playerId) other->FirstUid = 0;
        }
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
    FindUser();
    // A player who has a team keeps it.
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
    GoAway(*player);
}

void WorldPlayers::GoAway(WorldPlayer& player) {
    player.LastPlayerInputTime = FixedNumber::Zero;
    player.AwaySince = World->Time();
    if (!ChangeToInactivePlayerWhenLeaving) Leave(player);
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
