#pragma once

#include <string>

#include "foundation/logging/log_value.h"

namespace grindle {

// What ToString makes of the value, without a text of its own: log calls come by the thousand.
void AppendText(const LogValue& value, std::string& text);

}  // namespace grindle
