#include "foundation/text/unicode.h"

#include <cstdint>
#include <cstring>

namespace grindle {
namespace {

constexpr char32_t kBroken = 0xFFFD;

constexpr bool IsFirstHalf(char32_t unit) {
    return unit >= 0xD800 && unit < 0xDC00;
}
constexpr bool IsSecondHalf(char32_t unit) {
    return unit >= 0xDC00 && unit < 0xE000;
}

void Append(std::string& text, char32_t character) {
    if (character < 0x80) {
        text += static_cast<char>(character);
        return;
    }
    constexpr char32_t kLead[] = {0, 0xC0, 0xE0, 0xF0};
    const int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    text += static_cast<char>(kLead[more] | character >> 6 * more);
    for (int i = more; i-- > 0;) text += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
}

// Most texts are plain ASCII, so this looks at eight bytes at a time.
bool IsAscii(std::string_view text) {
    uint64_t all = 0;
    size_t at = 0;
    for (; at + 8 <= text.size(); at += 8) {
        uint64_t eight;
        std::memcpy(&eight, text.data() + at, 8);
        all |= eight;
    }
    for (; at < text.size(); ++at) all |= static_cast<uint8_t>(text[at]);
    return (all & 0x8080808080808080) == 0;
}

}  // namespace

char32_t NextCharacter(std::string_view& text) {
    const auto first = static_cast<uint8_t>(text.front());
    text.remove_prefix(1);
    if (first < 0x80) return first;
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    if (more == 0) return kBroken;
    char32_t character = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        if (text.empty() || (static_cast<uint8_t>(text.front()) & 0xC0) != 0x80) return kBroken;
        character = character << 6 | (static_cast<uint8_t>(text.front()) & 0x3F);
        text.remove_prefix(1);
    }
    constexpr char32_t kSmallest[] = {0, 0x80, 0x800, 0x10000};
    const bool valid = character >= kSmallest[more] && character <= 0x10FFFF &&
                       !IsFirstHalf(character) && !IsSecondHalf(character);
    return valid ? character : kBroken;
}

std::string ValidUtf8(std::string_view text) {
    if (IsAscii(text)) return std::string(text);
    std::string valid;
    valid.reserve(text.size());
    while (!text.empty()) Append(valid, NextCharacter(text));
    return valid;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    while (!text.empty()) {
        const char32_t character = NextCharacter(text);
        if (character < 0x10000) {
            units += static_cast<char16_t>(character);
        } else {
            units += static_cast<char16_t>(0xD7C0 + (character >> 10));
            units += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
        }
    }
    return units;
}

std::string ToUtf8(std::u16string_view units) {
    std::string text;
    text.reserve(units.size());
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t character = units[i];
        if (IsFirstHalf(character) && i + 1 < units.size() && IsSecondHalf(units[i + 1])) {
            character = 0x10000 + ((character & 0x3FF) << 10 | (units[++i] & 0x3FF));
        } else if (IsFirstHalf(character) || IsSecondHalf(character)) {
            character = kBroken;
        }
        Append(text, character);
    }
    return text;
}

std::string_view FirstUnits(std::string_view text, size_t units) {
    if (text.size() <= units) return text;  // no character has more units than bytes
    std::string_view rest = text;
    while (!rest.empty()) {
        std::string_view next = rest;
        const size_t taken = NextCharacter(next) < 0x10000 ? 1 : 2;
        if (taken > units) break;
        units -= taken;
        rest = next;
    }
    return text.substr(0, text.size() - rest.size());
}

}  // namespace grindle
