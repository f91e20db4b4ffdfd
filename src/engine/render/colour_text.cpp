#include "engine/render/colour_text.h"

#include <charconv>

#include "foundation/text/character_classes.h"

namespace grindle {
namespace {

constexpr Colour kClear{0, 0, 0, 0};

Colour Parse(std::string_view text, Colour otherwise) {
    text = Trim(text);
    if (text.empty()) return kClear;
    const char* end = text.data() + text.size();
    uint32_t number;
    const auto read = std::from_chars(text.data(), end, number, 16);
    if (read.ec != std::errc() || read.ptr != end) return otherwise;
    return Colour::Hex(number, text.size() < 7 ? 1 : static_cast<float>(number >> 24) / 255);
}

}  // namespace

Colour GetColorFromHexString(std::string_view text) {
    return Parse(text, Colour::Hex(0xFF00FF));
}
Colour GetColor32FromHexString(std::string_view text) {
    return Parse(text, kClear);
}

std::string GetHexFromColor(Colour colour) {
    static constexpr char kDigits[] = "0123456789ABCDEF";
    std::string text;
    for (const float channel : {colour.r, colour.g, colour.b}) {
        const int byte = static_cast<int>(channel * 255) & 255;
        text += {kDigits[byte >> 4], kDigits[byte & 15]};
    }
    return text;
}

}  // namespace grindle
