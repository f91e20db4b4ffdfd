#pragma once

#include <string>

#include "foundation/core/errors.h"

namespace grindle {

// What a service says when it will not do what it is asked for.
class Refusal : public Error {
  public:
    Refusal(int code, const std::string& message) : Error(message), code(code) {}

    const int code;
};

}  // namespace grindle
