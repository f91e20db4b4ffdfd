#pragma once

#include <cstdint>
#include <string_view>

namespace grindle {

// States and parameters of animators by number: made from a name once, compared ever after.
constexpr uint32_t NameHash(std::string_view name) {
    uint32_t hash = 2166136261u;
    for (const char c : name) hash = (hash ^ static_cast<uint8_t>(c)) * 16777619u;
    return hash;
}

}  // namespace grindle
