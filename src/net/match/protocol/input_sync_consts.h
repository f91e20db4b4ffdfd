#pragma once

#include <cstdint>

namespace grindle {

// The codes of all messages between the players of a match and its relay. lock_step.md has the
// bytes; some numbers mean different things to a relay server and to a room.
struct InputSyncConsts {
    static constexpr uint8_t RPC_CODE_MIN = 1;
    static constexpr uint8_t RPC_CODE_MAX = 90;
    static constexpr uint8_t REQUEST_SYNC_CODE = 91;
    static constexpr uint8_t RESPONSE_SYNC_CODE = 92;
    static constexpr uint8_t REQUEST_STOP = 93;
    static constexpr uint8_t REQUEST_END_GAME = 94;
    static constexpr uint8_t REQUEST_AUTHENTICATE = 95;
    static constexpr uint8_t REQUEST_PING = 96;
    static constexpr uint8_t INPUT_SYNC_CODE_MIN = 100;
    static constexpr uint8_t INPUT_SYNC_CODE_MAX = 190;
    static constexpr uint8_t RESPONSE_PING = 194;
    static constexpr uint8_t AUTHENTICATED = 195;
    static constexpr uint8_t STOPPED_CODE = 195;
    static constexpr uint8_t PLAYER_LEFT_CODE = 196;
    static constexpr uint8_t PLAYER_JOINED_CODE = 197;
    static constexpr uint8_t SYNC_HISTORY = 198;
    static constexpr uint8_t TIMELINE_ID_CODE = 198;
    static constexpr uint8_t SYNC_FRAME_CODE = 199;
    static constexpr uint8_t GAME_OVER = 200;
    static constexpr uint8_t NO_LONGER_JOINABLE = 211;
    static constexpr uint8_t ROOM_ALREADY_FINISHED = 212;

    static constexpr int ERROR_MAX_FRAME_REACHED = 13;  // why a room ended itself

    // Codes of messages that are passed on to everybody at once.
    static constexpr bool IsWithinRpcRange(uint8_t code) {
        return code >= RPC_CODE_MIN && code <= RPC_CODE_MAX;
    }
    // Codes of messages that are collected into a frame.
    static constexpr bool IsWithinQueueRange(uint8_t code) {
        return code >= INPUT_SYNC_CODE_MIN && code <= INPUT_SYNC_CODE_MAX;
    }
};

}  // namespace grindle
