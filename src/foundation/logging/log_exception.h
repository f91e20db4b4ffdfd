#pragma once

#include <exception>
#include <string_view>

namespace grindle {

// For what the program's own code has thrown and nobody expected: an error, numbered by its text.
void LogException(std::string_view where, const std::exception_ptr& exception);

}  // namespace grindle
