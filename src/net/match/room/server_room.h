#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>

namespace grindle {

// The room that an InputSyncServer runs in. All calls, both ways, are made on one thread.
class IServerRoom {
  public:
    virtual ~IServerRoom() = default;

    virtual void LogInfo(const std::string& message) = 0;
    // Sends a message to one player, or to all of them.
    virtual void Send(uint8_t code, std::span<const uint8_t> data, std::optional<int> playerId) = 0;
    // The room has one timer; it is never started while it runs.
    virtual void StartRepeatingTimer(std::function<void()> callback, double intervalInSeconds) = 0;
    virtual void StopRepeatingTimer() = 0;
    // Shows or hides the room to those who look for a match.
    virtual void SetRoomVisible(bool visible) = 0;
    virtual void EndRoom(int code, const std::string& message) = 0;
};

}  // namespace grindle
