#pragma once

#include <string>

namespace grindle {

// Who called whom to get here, innermost first, a line each. Equal from run to run, so that errors
// can be told apart by it.
std::string StackTrace();

}  // namespace grindle
