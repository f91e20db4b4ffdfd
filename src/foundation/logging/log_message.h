#pragma once

#include <optional>
#include <span>
#include <string_view>

#include "foundation/logging/log_value.h"

namespace grindle {

// The levels by rank: a log line counts for more than an information.
enum class LogLevel { Debug, Info, Log, Warn, Error };

std::string_view NameOf(LogLevel level);

// One call of the logger. It lives as long as the call.
struct LogMessage {
    LogLevel level;
    std::optional<std::string_view> channel;
    std::optional<int> errorCode;
    std::span<const LogValue> values;
};

}  // namespace grindle
