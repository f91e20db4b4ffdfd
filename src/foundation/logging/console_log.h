#pragma once

#include <string>
#include <string_view>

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
};

}  // namespace grindle
