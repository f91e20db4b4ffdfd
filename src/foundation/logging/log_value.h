#pragma once

#include <concepts>
#include <cstdint>
#include <exception>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "foundation/core/function_name.h"
#include "foundation/core/live.h"

namespace grindle {

// One piece of a log message. Callers pass the pieces unjoined ("Loaded", count, "levels") and each
// sink joins them, so a sink can tell the fixed words of a message from its values.
class LogValue {
  public:
    // A text that is written in the source: the part of a message that never varies.
    struct Literal {
        std::string_view text;
        bool operator==(const Literal&) const = default;
    };
    // An object that says more than its text: the console shows it closer, if it is still there.
    struct Object {
        std::string text;
        Weak<const Live> live;
        bool operator==(const Object& other) const { return text == other.text; }
    };
    using Value = std::variant<std::monostate, Literal, std::string, bool, int64_t, uint64_t, float,
                               double, Object>;

    // The constructors are all made to convert.
    LogValue() = default;
    LogValue(std::nullptr_t) {}
    template <size_t N>
    LogValue(const char (&text)[N]) : value_(Literal{text}) {}
    template <size_t N>
    LogValue(char (&buffer)[N]) : value_(std::string(buffer)) {}
    template <class T>
    requires std::same_as<T, const char*> || std::same_as<T, char*> LogValue(T text) {
        if (text) value_ = std::string(text);
    }
    LogValue(std::string text) : value_(std::move(text)) {}
    LogValue(std::string_view text) : value_(std::string(text)) {}
    template <class T>
    requires std::is_arithmetic_v<T> LogValue(T value) : value_(Widen(value)) {}
    // An enum's value goes by its name where TypeOf knows it, as for every enum of the schema.
    template <class T>
    requires std::is_enum_v<T> LogValue(T value) : value_(static_cast<int64_t>(value)) {
        if constexpr (requires { TypeOf(value).NameOf(0); }) {
            const std::string_view name = TypeOf(value).NameOf(static_cast<int32_t>(value));
            if (!name.empty()) value_ = std::string(name);
        }
    }
    LogValue(const std::exception& error) : value_(std::string(error.what())) {}
    // Any object that can describe itself.
    template <class T>
    requires requires(const T& object) {
        { object.ToString() } -> std::convertible_to<std::string>;
    }
    LogValue(const T& object) : value_(Object{std::string(object.ToString()), {}}) {
        if constexpr (std::derived_from<T, Live>) std::get<Object>(value_).live = &object;
    }
    // A list says only what it is, and how many elements it has.
    template <class T>
    requires(!std::convertible_to<const T&, std::string_view>) && requires(const T& list) {
        list.begin();
        { list.size() } -> std::convertible_to<size_t>;
    }
    LogValue(const T& list)
        : value_(
              Object{std::string(TypeName<T>()) + " Count: " + std::to_string(list.size()), {}}) {}

    const Value& Get() const { return value_; }
    bool IsLiteral() const { return std::holds_alternative<Literal>(value_); }
    // The value's text, if it is one.
    std::optional<std::string_view> Text() const;
    // The text form of any value; empty for null.
    std::string ToString() const;

    bool operator==(const LogValue& other) const = default;

  private:
    template <class T>
    static Value Widen(T value) {
        if constexpr (std::same_as<T, char>) return std::string(1, value);
        if constexpr (std::same_as<T, bool> || std::floating_point<T>) return value;
        if constexpr (std::signed_integral<T>) return int64_t{value};
        if constexpr (std::unsigned_integral<T>) return uint64_t{value};
    }

    Value value_;
};

}  // namespace grindle
