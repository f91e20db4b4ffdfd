#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace grindle {

// What others write comes in any length. It is cut (OneLine) to what this game lets players type.
struct TextLimits {
    static constexpr size_t PlayerName = 24;
    static constexpr size_t GuildName = 24;
    static constexpr size_t ChatMessage = 200;
};

// The name of another player as a match shows it, where anything may stand beside it.
std::string TidyName(std::string_view name);

}  // namespace grindle
