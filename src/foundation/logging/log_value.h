#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

namespace grindle {

// One piece of a log message. Callers pass the pieces unjoined ("Loaded", count, "levels") and each
// sink joins them, so a sink can tell the fixed words of a message from its values.
class LogValue {
  public:
    // A text that is written in the source: the part of a message that never varies.
    struct Literal {
        std::string_view text;
    };

    LogValue() = default;
    LogValue(std::nullptr_t) {}  // NOLINT: made to convert, like all below
    template <size_t N>
    LogValue(const char (&text)[N]) : value_(Literal{{text, N - 1}}) {}
    LogValue(std::string text) : value_(std::move(text)) {}
    LogValue(std::string_view text) : value_(std::string(text)) {}
    LogValue(bool value) : value_(std::string(value ? "True" : "False")) {}
    template <std::integral T>
    LogValue(T value) : value_(static_cast<int64_t>(value)) {}
    template <std::floating_point T>
    LogValue(T value) : value_(static_cast<double>(value)) {}
    template <class T>
    requires std::is_enum_v<T> LogValue(T value) : value_(static_cast<int64_t>(value)) {}
    LogValue(const std::exception& error) : value_(std::string(error.what())) {}
    // Any object that can describe itself.
    template <class T>
    requires requires(const T& object) {
        { object.ToString() } -> std::convertible_to<std::string>;
    }
    LogValue(const T& object) : value_(std::string(object.ToString())) {}

    bool IsNull() const { return std::holds_alternative<std::monostate>(value_); }
    bool IsLiteral() const { return std::holds_alternative<Literal>(value_); }
    bool IsNumber() const {
        return std::holds_alternative<int64_t>(value_) || std::holds_alternative<double>(value_);
    }
    // The text form; empty for null.
    std::string ToString() const;

  private:
    std::variant<std::monostate, Literal, std::string, int64_t, double> value_;
};

}  // namespace grindle
