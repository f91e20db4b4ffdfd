#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace grindle {

std::string ToBase64(std::span<const uint8_t> bytes);
// The bytes that a text stands for; nothing when it is not Base64.
std::optional<std::vector<uint8_t>> FromBase64(std::string_view text);

}  // namespace grindle
