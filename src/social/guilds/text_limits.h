#pragma once

#include <cstddef>

namespace grindle {

// What others write comes in any length. It is cut (FirstUnits) to what this game lets players
// type.
struct TextLimits {
    static constexpr size_t PlayerName = 24;
    static constexpr size_t GuildName = 24;
    static constexpr size_t ChatMessage = 200;
};

}  // namespace grindle
