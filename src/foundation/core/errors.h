#pragma once

#include <stdexcept>
#include <string>

namespace grindle {

// A broken invariant. The message is the one that logs and error reports show.
class Error : public std::runtime_error {
  public:
    explicit Error(const std::string& message) : std::runtime_error(message) {}
};

class ArgumentError : public Error {
  public:
    using Error::Error;
};

// Input ended in the middle of a value.
class EndOfStreamError : public Error {
  public:
    explicit EndOfStreamError(const std::string& message = "Unexpected end of data.")
        : Error(message) {}
};

// A value does not fit the type that it was asked for as.
class OverflowError : public Error {
  public:
    explicit OverflowError(const std::string& message = "Value out of range.") : Error(message) {}
};

class InvalidOperationError : public Error {
  public:
    using Error::Error;
};

class NotImplementedError : public Error {
  public:
    explicit NotImplementedError(const std::string& message = "Not implemented.")
        : Error(message) {}
};

}  // namespace grindle
