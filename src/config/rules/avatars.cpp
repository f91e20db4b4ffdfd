/*
 * Picks the first avatar in the configuration's order that has an icon, passing over empty entries
 * and those without one.
 */
#include "config/rules/avatars.h"

#include <algorithm>

#include "config/meta/levelling.h"

namespace grindle {

const PlayerAvatar* FindFirstValidAvatar(const GameConfig& config) {
    const auto found = std::ranges::find_if(
        config.playerAvatars, [](const auto& avatar) { return avatar && avatar->icon(); });
    return found == config.playerAvatars.end() ? nullptr : found->Get();
}

}  // namespace grindle
