/*
 * Trims, flattens and filters text by the Unicode category of its characters. The three public
 * functions take characters off the front of their view with NextCharacter, and the pointer before
 * and after it marks the bytes of one character, so that long ones are kept or dropped whole.
 */
#include "foundation/text/character_classes.h"

#include <utf8proc.h>

#include "foundation/text/unicode.h"

namespace grindle {
namespace {

bool IsSeparator(char32_t character) {
    const auto category = utf8proc_category(static_cast<utf8proc_int32_t>(character));
    // This and the letters below rely on utf8proc numbering related categories in a row.
    return category >= UTF8PROC_CATEGORY_ZS && category <= UTF8PROC_CATEGORY_ZP;
}

// Control characters, line ends and tabs among them. No font has a letter for any.
bool IsControl(char32_t character) {
    return character < ' ' || (character >= 0x7F && character < 0xA0) || character == 0x2028 ||
           character == 0x2029;
}

bool IsLetterOrDigit(char32_t character) {
    const auto category = utf8proc_category(static_cast<utf8proc_int32_t>(character));
    return (category >= UTF8PROC_CATEGORY_LU && category <= UTF8PROC_CATEGORY_LO) ||
           category == UTF8PROC_CATEGORY_ND;
}

bool IsWhiteSpace(char32_t character) {
    // Tabs, line ends and 0x85 are control characters by category, so IsSeparator alone would miss
    // them.
    return (character >= '\t' && character <= '\r') || character == 0x85 || IsSeparator(character);
}

}  // namespace

std::string_view Trim(std::string_view text) {
    const char* begin = text.data();
    const char* end = begin;
    while (!text.empty()) {
        if (IsWhiteSpace(NextCharacter(text))) {
            // Nothing but white space so far: both ends move on. Later only other characters move
            // the end, so " a b " gives "a b".
            if (end == begin) begin = end = text.data();
        } else {
            end = text.data();
        }
    }
    return {begin, static_cast<size_t>(end - begin)};
}

std::string OneLine(std::string_view text, size_t units) {
    std::string line;
    bool wasControl = false;
    while (!text.empty()) {
        const char* start = text.data();
        const bool isControl = IsControl(NextCharacter(text));
        if (!isControl) {
            line.append(start, text.data());
        } else if (!wasControl) {
            line += ' ';
        }
        wasControl = isControl;
    }
    // Cut last, so that a run of control characters counts as one unit.
    line.resize(FirstUnits(line, units).size());
    return line;
}

std::string RemoveSymbols(std::string_view text) {
    std::string name;
    while (!text.empty()) {
        const char* start = text.data();
        const char32_t character = NextCharacter(text);
        if (character > 0xFFFF) continue;
        // Tabs and combining accents belong to neither group and are dropped.
        if (IsLetterOrDigit(character) || IsSeparator(character)) name.append(start, text.data());
    }
    return name;
}

}  // namespace grindle
