#include "foundation/text/percent_encoding.h"

#include <algorithm>
#include <charconv>

namespace grindle {

std::string PercentEncode(std::string_view text) {
    static constexpr std::string_view kPlain =
        "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~";
    static constexpr char kDigits[] = "0123456789ABCDEF";
    std::string encoded;
    for (const char c : text) {
        if (kPlain.find(c) != std::string_view::npos) {
            encoded += c;
        } else {
            const auto byte = static_cast<unsigned char>(c);
            encoded += {'%', kDigits[byte >> 4], kDigits[byte & 15]};
        }
    }
    return encoded;
}

std::string FormEncode(std::string_view text) {
    std::string encoded;
    while (!text.empty()) {
        const size_t blank = std::min(text.find(' '), text.size());
        encoded += PercentEncode(text.substr(0, blank));
        if (blank < text.size()) encoded += '+';
        text.remove_prefix(std::min(blank + 1, text.size()));
    }
    return encoded;
}

std::string FormDecode(std::string_view text) {
    std::string decoded;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%' && i + 2 < text.size()) {
            unsigned byte = 0;
            const char* digits = text.data() + i + 1;
            if (std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
                decoded += static_cast<char>(byte);
                i += 2;
                continue;
            }
        }
        decoded += text[i] == '+' ? ' ' : text[i];
    }
    return decoded;
}

}  // namespace grindle
