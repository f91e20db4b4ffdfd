#pragma once

#include <span>
#include <string>
#include <string_view>

#include "foundation/logging/console_log.h"

namespace grindle {

// The log as developers read it in bug reports: errors, warnings and the talk with the servers
// first, each message once, then every line. Logs come oldest first.
namespace LogCollator {

// All lines of the log, or the newest 199 when the text goes to the log collector.
std::string GetFullLog(std::span<const ConsoleLog> logs, std::string_view commsLogChannel,
                       bool forLogstash);
// What the player or the program has to say, and the log for the collector.
std::string Collate(std::string_view message, std::span<const ConsoleLog> logs,
                    std::string_view commsLogChannel);

}  // namespace LogCollator

}  // namespace grindle
