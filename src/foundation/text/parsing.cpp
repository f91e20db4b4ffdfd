#include "foundation/text/parsing.h"

#include <algorithm>
#include <charconv>

#include "foundation/text/character_classes.h"

namespace grindle {
namespace {

// Where the number ends that starts here; going backwards, where it starts that ends here.
template <class Iterator>
Iterator EndOfNumber(Iterator at, Iterator end) {
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    at = std::find_if_not(at, end, isDigit);
    if (at == end || *at != '.') return at;
    return std::find_if_not(at + 1, end, isDigit);
}

bool Read(std::string_view text, float& number) {
    return std::from_chars(text.data(), text.data() + text.size(), number).ec == std::errc();
}

}  // namespace

std::vector<std::string> SplitByComma(std::string_view text) {
    std::vector<std::string> parts;
    if (text.empty()) return parts;
    size_t start = 0;
    while (true) {
        const size_t comma = text.find(',', start);
        parts.emplace_back(Trim(text.substr(start, comma - start)));
        if (comma == std::string_view::npos) return parts;
        start = comma + 1;
    }
}

std::pair<float, float> GetFloatRangeFromString(std::string_view text) {
    const size_t dash = text.find('-');
    if (dash == std::string_view::npos) return {0, 0};
    const std::string_view before = Trim(text.substr(0, dash));
    const std::string_view after = Trim(text.substr(dash + 1));
    const auto start = EndOfNumber(before.rbegin(), before.rend()).base();
    const auto end = EndOfNumber(after.begin(), after.end());
    std::pair<float, float> range;
    const bool whole =
        Read({start, before.end()}, range.first) && Read({after.begin(), end}, range.second);
    return whole ? range : std::pair<float, float>();
}

}  // namespace grindle
