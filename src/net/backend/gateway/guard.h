#pragma once

#include <exception>

#include "foundation/logging/logger.h"

namespace grindle {

// Calls a handler; what it throws is no other's business.
template <class Action>
void Guard(const char* channel, const Action& action) {
    try {
        action();
    } catch (const std::exception& error) {
        Logger::ErrorCh(channel, Logger::CreateErrorHash(error.what()), error);
    }
}

// Calls all who listen, also those after one who throws.
template <class Signal, class... Args>
void DispatchGuarded(const char* channel, const Signal& signal, const Args&... args) {
    for (const auto& listener : signal.Listeners()) Guard(channel, [&] { listener(args...); });
}

}  // namespace grindle
