#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/core/live.h"
#include "foundation/platform/clock.h"

namespace grindle {

class LogValue;

enum class ConsoleLevel { Debug, Info, Warn, Error, Fatal };

std::string_view NameOf(ConsoleLevel level);

// A value in a message.
struct LogMark {
    enum class Kind : uint8_t { Text, Number, Object };
    uint32_t begin;
    uint32_t end;
    Kind kind;
};

// A line of the log, as it is kept for those who read it later.
struct ConsoleLog {
    UtcTime time;
    ConsoleLevel level = ConsoleLevel::Debug;
    std::string channel;
    std::string message;
    std::string stackTrace;      // empty where none was taken
    std::vector<LogMark> marks;  // in their order; the rest is as it is written in the source
    // How often the same message came again right after this one.
    int repeats = 0;
    // The objects that the message named, as long as they exist.
    std::vector<Weak<const Live>> references;

    // Fills in the message, before anybody else sees this line of the log.
    void SetMessage(std::span<const LogValue> values);
    // The message as the console shows it: numbers and objects stand out. Markup counts only where
    // it is written in the source.
    std::string Markup() const;
};

}  // namespace grindle
