#pragma once

#include "net/match/contract/match_app.h"
#include "net/match/contract/multiplayer_room.h"
#include "protostore/json/game_web_service.h"

namespace grindle {

// What the matchmaking service has answered: a room, on which relay it is, and what to tell that.
struct FoundMatch {
    FoundMatch(const GameWebService::Request& answer, const IMatchApp& app);

    // Whether the match can be played here, or why not: somebody else has written its setup.
    RoomResult result = RoomResult::Unknown;
    MatchJoinInfoTO joinInfo;  // without a room's id the service itself has failed
};

// Why there was no match: the service had an answer, or there was none.
RoomResult FailureOf(const GameWebService::Request& request);

}  // namespace grindle
