#pragma once

#include <string>

#include "net/match/contract/match_app.h"
#include "net/match/contract/multiplayer_room.h"
#include "net/match/matchmaking/match_player.h"
#include "net/match/photon/photon_client.h"

namespace grindle {

// How a match is described to everybody in the service's lobby. All our rooms are in one of them.
struct PhotonRooms {
    static constexpr const char* kLobby = "game";

    // A room as the service lists it. Its setup is missing when that cannot be read.
    static RoomPtr Read(const PhotonRoom& room, const IMatchApp& app);
    // The properties of a new room. The player's name is for display.
    static PhotonRoomOptions Describe(const WorldSetupTO& setup, const IMatchPlayer& player,
                                      const GameConfig& config, const std::string& name);
    // Finds rooms that were described for players like this one.
    static std::string GetOpponentsFilter(const WorldSetupTO& setup, const IMatchPlayer& player,
                                          const GameConfig& config);
    static int ExpectedMaxPlayers(const WorldSetupTO& setup, const GameConfig& config);
};

}  // namespace grindle
