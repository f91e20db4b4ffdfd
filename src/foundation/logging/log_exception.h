#pragma once

#include <exception>
#include <string_view>

namespace grindle {

// Logs an exception of the program's own code that nobody expected: an error, numbered by its text.
void LogException(std::string_view where, const std::exception_ptr& exception);

}  // namespace grindle
