#pragma once

#include <string>

#include "foundation/logging/log_value.h"

namespace grindle {

// Appends what ToString makes of a value, without a string in between: logs come by the thousand.
void AppendText(const LogValue& value, std::string& text);

}  // namespace grindle
