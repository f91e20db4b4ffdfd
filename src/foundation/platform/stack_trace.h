#pragma once

#include <string>

#include "foundation/core/live.h"

namespace grindle {

// The functions that called each other to get here, innermost first, a line each. Equal from run to
// run, so that errors can be told apart by it.
std::string StackTrace();

// The stack trace as a piece of a log message. The console shows it where it shows the stack of an
// error, and not among the words.
struct CallStack : Live {
    const std::string lines = StackTrace();
    std::string ToString() const { return "\n" + lines; }
};

}  // namespace grindle
