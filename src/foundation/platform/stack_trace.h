#pragma once

#include <string>

#include "foundation/core/live.h"

namespace grindle {

// Who called whom to get here, innermost first, a line each. Equal from run to run, so that errors
// can be told apart by it.
std::string StackTrace();

// The same as a piece of a message. The console shows it where it shows the stack of an error, and
// not among the words.
struct CallStack : Live {
    const std::string lines = StackTrace();
    std::string ToString() const { return "\n" + lines; }
};

}  // namespace grindle
