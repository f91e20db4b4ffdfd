#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "foundation/core/live.h"
#include "foundation/platform/clock.h"

namespace grindle {

enum class ConsoleLevel { Debug, Info, Warn, Error, Fatal };

std::string_view NameOf(ConsoleLevel level);

// A line of the log, as it is kept for those who read it later.
struct ConsoleLog {
    UtcTime time;
    ConsoleLevel level = ConsoleLevel::Debug;
    std::string channel;
    std::string message;
    std::string stackTrace;  // empty where none was taken
    // The same message with markup for its values; empty where there is nothing to mark.
    std::string markup;
    // How often the same message came again right after it.
    int repeats = 0;
    // What the message named and may still exist.
    std::vector<Weak<const Live>> references;
};

}  // namespace grindle
