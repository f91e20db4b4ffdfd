#include "foundation/logging/logger.h"

#include <atomic>

namespace grindle {

std::string LogValue::ToString() const {
    return "";
}
void Logger::SendWarnCh(std::string_view, LogMessage) {}

}  // namespace grindle
