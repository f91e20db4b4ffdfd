#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "net/match/protocol/sync_message.h"

namespace grindle {

// The payloads that a room and its players exchange. Reading throws when a field is cut off.

struct FrameSyncRequest {
    int msPerFrame = 100;
    int fromFrame = 0;
    uint32_t timelineId = 0;
    std::optional<int> hideRoomInSeconds;  // not sent by who comes back

    std::vector<uint8_t> ToBytes() const;
    static FrameSyncRequest Read(std::span<const uint8_t> bytes);
};

struct SyncAnswer {
    int framesInHistory = 0;
    std::optional<int> msSinceTimelineStart;  // none when the timeline is over

    std::vector<uint8_t> ToBytes() const;
    static SyncAnswer Read(std::span<const uint8_t> bytes);
};

struct StopVote {
    uint32_t timelineId = 0;
    int minWaitForRestartMs = 0;

    std::vector<uint8_t> ToBytes() const;
    static StopVote Read(std::span<const uint8_t> bytes);
};

struct RoomFrame {
    int number = 0;
    std::vector<uint8_t> entries;        // as they came
    std::vector<SyncMessage> messages;   // all but the two that the room says about itself
    std::optional<uint32_t> timelineId;  // told by the first frame
    bool stops = false;                  // the last frame

    // Reads the whole frame or throws, so that no frame is ever applied by half.
    static RoomFrame Read(std::span<const uint8_t> bytes);
};

struct RoomHistoryPage {
    std::vector<RoomFrame> frames;

    static RoomHistoryPage Read(std::span<const uint8_t> bytes);
};

}  // namespace grindle
