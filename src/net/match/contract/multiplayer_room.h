#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/transfer/match.h"
#include "foundation/routines/routine.h"

namespace grindle {

using SetupPtr = std::shared_ptr<const WorldSetupTO>;

// A room as the client knows it. Who only wants to join one needs no more than its id.
struct MultiplayerRoom {
    std::string id;  // at its service
    std::string name;
    int maxPlayers = 0;   // 0 when it is not known
    int playerCount = 0;  // when the rooms were listed
    SetupPtr setup;       // of the match that is played there
    // A match of another version, which nobody here can play: the setup is missing.
    bool hasOtherVersion = false;
};
using RoomPtr = std::shared_ptr<MultiplayerRoom>;

enum class RoomResult {
    Unknown,
    Success,
    Full,
    Unavailable,
    AlreadyExists,
    FailedDueToConnection,
    ServerError,
    LastMatchGoesOn,  // which he must not enter again
    OtherVersion,     // of the rules or the data is played there
    NoneFits,         // what was found is not what he has looked for
};

// What a request for a room comes to. Every request finishes, whatever happens to it.
struct MultiplayerRoomResult : Waitable {
    bool Finished() const override { return completed; }

    bool completed = false;
    RoomResult result = RoomResult::Unknown;
    RoomPtr room;  // where the service tells it
};

// Whether the service that lists rooms has answered.
enum class RoomsAnswer { Awaited, Here, Missing };

struct MultiplayerRoomsResult : Waitable {
    bool Finished() const override { return completed; }

    bool completed = false;
    RoomsAnswer answer = RoomsAnswer::Awaited;
    std::vector<RoomPtr> rooms;
};

// The ruleset's maximum of players; 0 without a level.
int MaxPlayersOf(const WorldSetupTO* setup);

}  // namespace grindle
