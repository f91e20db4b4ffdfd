#include "foundation/logging/log_value.h"

#include <charconv>
#include <iterator>

namespace grindle {
namespace {

struct TextForm {
    std::string operator()(std::monostate) const { return {}; }
    std::string operator()(LogValue::Literal literal) const { return std::string(literal.text); }
    std::string operator()(const std::string& text) const { return text; }
    std::string operator()(const LogValue::Object& object) const { return object.text; }
    std::string operator()(bool value) const { return value ? "True" : "False"; }
    // Of a fraction, the shortest text that reads back the same.
    template <class Number>
    std::string operator()(Number number) const {
        char digits[32];
        return std::string(digits, std::to_chars(digits, std::end(digits), number).ptr);
    }
};

}  // namespace

std::optional<std::string_view> LogValue::Text() const {
    if (const auto* literal = std::get_if<Literal>(&value_)) return literal->text;
    if (const auto* text = std::get_if<std::string>(&value_)) return *text;
    if (const auto* object = std::get_if<Object>(&value_)) return object->text;
    return std::nullopt;
}

std::string LogValue::ToString() const {
    return std::visit(TextForm(), value_);
}

}  // namespace grindle
