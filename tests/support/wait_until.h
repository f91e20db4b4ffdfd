#pragma once

#include <chrono>
#include <thread>

namespace grindle {

// Waits for what other threads do; false when it has not come true in ten seconds.
template <class Condition>
bool WaitUntil(const Condition& condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(std::chrono::microseconds(50));
    }
    return true;
}

}  // namespace grindle
