#pragma once

#include <cstdint>
#include <cstdio>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace grindle {

// "08 96 01" to bytes, and back.
inline std::vector<uint8_t> Hex(std::string_view text) {
    std::vector<uint8_t> bytes;
    for (size_t i = 0; i + 1 < text.size(); i += 3) {
        const std::string digits(text.substr(i, 2));
        bytes.push_back(static_cast<uint8_t>(std::stoi(digits, nullptr, 16)));
    }
    return bytes;
}

inline std::string Text(std::span<const uint8_t> bytes) {
    std::string text;
    for (uint8_t byte : bytes) {
        char digits[4];
        std::snprintf(digits, sizeof digits, text.empty() ? "%02X" : " %02X", byte);
        text += digits;
    }
    return text;
}

}  // namespace grindle
