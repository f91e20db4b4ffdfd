/*
 * Turns log values into text. AppendText visits the variant with TextForm, which writes straight
 * into the caller's string, and ToString wraps this for a single value. Text gives a view only
 * where the value already holds characters.
 */
#include "foundation/logging/log_value.h"

#include <charconv>
#include <iterator>

#include "foundation/logging/log_text.h"

namespace grindle {
namespace {

struct TextForm {
    std::string& text;

    // A null adds nothing, yet the joining code still puts a blank before it.
    void operator()(std::monostate) const {}
    void operator()(LogValue::Literal literal) const { text += literal.text; }
    void operator()(const std::string& value) const { text += value; }
    void operator()(const LogValue::Object& object) const { text += object.text; }
    void operator()(bool value) const { text += value ? "True" : "False"; }
    // A fraction gets the shortest text that reads back the same.
    template <class Number>
    void operator()(Number number) const {
        // Enough for any 64-bit integer (20 characters) and the shortest form of a double (24).
        char digits[32];
        text.append(digits, std::to_chars(digits, std::end(digits), number).ptr);
    }
};

}  // namespace

std::optional<std::string_view> LogValue::Text() const {
    if (const auto* literal = std::get_if<Literal>(&value_)) return literal->text;
    // The view points into this value and must not outlive it.
    if (const auto* text = std::get_if<std::string>(&value_)) return *text;
    if (const auto* object = std::get_if<Object>(&value_)) return object->text;
    return std::nullopt;
}

void AppendText(const LogValue& value, std::string& text) {
    std::visit(TextForm{text}, value.Get());
}

std::string LogValue::ToString() const {
    std::string text;
    AppendText(*this, text);
    return text;
}

}  // namespace grindle
