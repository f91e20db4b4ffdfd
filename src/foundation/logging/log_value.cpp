#include "foundation/logging/log_value.h"

#include <charconv>

namespace grindle {

std::string LogValue::ToString() const {
    struct Form {
        std::string operator()(std::monostate) const { return {}; }
        std::string operator()(Literal literal) const { return std::string(literal.text); }
        std::string operator()(const std::string& text) const { return text; }
        std::string operator()(int64_t number) const { return std::to_string(number); }
        std::string operator()(double number) const {  // the shortest text that reads back the same
            char digits[32];
            return std::string(digits, std::to_chars(digits, std::end(digits), number).ptr);
        }
    };
    return std::visit(Form(), value_);
}

}  // namespace grindle
