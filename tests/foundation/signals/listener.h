#pragma once

#include <functional>
#include <string>
#include <utility>

#include "foundation/core/live.h"

namespace grindle {

// Writes every call into a log that several listeners share, and may then do something once.
struct Listener : Live {
    Listener(std::string listenerName, std::string& sharedLog)
        : name(std::move(listenerName)), log(sharedLog) {}
    void On(int value) {
        log += name + std::to_string(value) + " ";
        if (then) std::exchange(then, nullptr)();
    }
    std::string name;
    std::string& log;
    std::function<void()> then;
};

}  // namespace grindle
