#pragma once

#include <chrono>
#include <vector>

namespace grindle {

// As many emotes a second as players have agreed on. What one sends beyond them nobody sees.
class EmoteLimit {
  public:
    using Time = std::chrono::steady_clock::time_point;

    bool IsTooMuch(Time now) {
        constexpr size_t kMostInASecond = 4;
        std::erase_if(shown_, [&](Time time) { return time <= now - std::chrono::seconds(1); });
        if (shown_.size() >= kMostInASecond) return true;
        shown_.push_back(now);
        return false;
    }

  private:
    std::vector<Time> shown_;  // in the last second
};

}  // namespace grindle
