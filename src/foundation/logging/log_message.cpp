/*
 * Names a log level by using it as index into a table in enum order.
 */
#include "foundation/logging/log_message.h"

namespace grindle {

std::string_view NameOf(LogLevel level) {
    constexpr std::string_view kNames[] = {"Debug", "Info", "Log", "Warn", "Error"};
    return kNames[static_cast<size_t>(level)];
}

}  // namespace grindle
