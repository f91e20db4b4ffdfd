#pragma once

#include <string>

#include "foundation/core/errors.h"

namespace grindle {

// The network refused something; the message says what, and the reason that the system gave.
class SocketError : public Error {
  public:
    using Error::Error;
    SocketError(const std::string& action, int systemError);
};

// The network took longer than the caller was ready to wait.
class SocketTimeOut : public SocketError {
  public:
    using SocketError::SocketError;
};

}  // namespace grindle
