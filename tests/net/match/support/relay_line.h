#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <vector>

namespace grindle {

// A player's connection as a relay sees it, over whatever network.
struct RelayLine {
    std::function<void(std::span<const uint8_t>)> send;
    int player = 0;  // 0 until he has said who he is
    std::vector<uint8_t> unread;
};
using RelayLinePtr = std::shared_ptr<RelayLine>;

class IRelay {
  public:
    virtual ~IRelay() = default;
    // The next part of the player's stream.
    virtual void Receive(const RelayLinePtr& line, std::span<const uint8_t> bytes) = 0;
    // The player is silent, for now or for ever.
    virtual void Miss(const RelayLinePtr&) {}
};

}  // namespace grindle
