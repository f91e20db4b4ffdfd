#pragma once

#include <stdexcept>
#include <string>

namespace grindle {

// A broken invariant. The message is the one that logs and error reports show.
class [[nodiscard]] Error : public std::runtime_error {
  public:
    explicit Error(const std::string& message) : std::runtime_error(message) {}
};

class [[nodiscard]] ArgumentError : public Error {
  public:
    using Error::Error;
};

// Input ended in the middle of a value.
class [[nodiscard]] EndOfStreamError : public Error {
  public:
    explicit EndOfStreamError(const std::string& message = "Unexpected end of data.")
        : Error(message) {}
};

// A value does not fit the type that it was asked for as.
class [[nodiscard]] OverflowError : public Error {
  public:
    explicit OverflowError(const std::string& message = "Value out of range.") : Error(message) {}
};

class [[nodiscard]] InvalidOperationError : public Error {
  public:
    using Error::Error;
};

class [[nodiscard]] NotImplementedError : public Error {
  public:
    explicit NotImplementedError(const std::string& message = "Not implemented.")
        : Error(message) {}
};

}  // namespace grindle
