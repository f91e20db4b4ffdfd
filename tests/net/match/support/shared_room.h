/*
 * Connects several players in one process with one InputSyncServer. What a player raises goes to
 * the server first, and what the server sends comes back through Deliver, to one player or to all
 * of them. Deliveries happen inside the call that causes them, while the timer waits for Tick.
 */
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "net/match/room/input_sync_server.h"

namespace grindle {

// A room with a real server that several players share. The test turns its timer.
class SharedRoom : private IServerRoom {
  public:
    using Receiver = std::function<void(uint8_t code, int sender, std::span<const uint8_t> data)>;

    explicit SharedRoom(const Clock& clock) : server(*this, true, clock) {}

    void Join(int playerId, Receiver receiver) {
        // The receiver goes in first, so that it gets whatever the server sends on joining.
        receivers_[playerId] = std::move(receiver);
        server.OnJoin(playerId);
    }
    void Leave(int playerId) {
        receivers_.erase(playerId);
        server.OnLeave(playerId);
        if (receivers_.empty()) server.OnRoomEndOrEmpty();
    }
    void Raise(int sender, uint8_t code, std::span<const uint8_t> data) {
        // True from the server means that the message is for the players: it goes to all of them,
        // the sender included, under his own number.
        if (server.OnReceive(sender, code, data)) Deliver(code, sender, data, {});
    }
    void Tick(int count = 1) {
        for (; count > 0 && timer_; --count) {
            const std::function<void()> callback = timer_;  // it may stop the timer
            callback();
        }
    }

    InputSyncServer server;

  private:
    void LogInfo(const std::string&) override {}
    void Send(uint8_t code, std::span<const uint8_t> data, std::optional<int> playerId) override {
        // 0 as the sender stands for the room itself.
        Deliver(code, 0, data, playerId);
    }
    void StartRepeatingTimer(std::function<void()> callback, double) override {
        timer_ = std::move(callback);
    }
    void StopRepeatingTimer() override { timer_ = nullptr; }
    void SetRoomVisible(bool) override {}
    void EndRoom(int, const std::string&) override {}

    void Deliver(uint8_t code, int sender, std::span<const uint8_t> data,
                 std::optional<int> playerId) {
        // A copy, because a receiver may join or leave while it is called, and that changes
        // receivers_.
        const auto receivers = receivers_;
        for (const auto& [id, receive] : receivers) {
            if (!playerId || *playerId == id) receive(code, sender, data);
        }
    }

    std::map<int, Receiver> receivers_;
    std::function<void()> timer_;
};

}  // namespace grindle
