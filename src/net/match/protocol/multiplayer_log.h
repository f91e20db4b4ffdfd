#pragma once

namespace grindle {

// The log channel of all that connects the players of a match.
inline constexpr const char* kMultiplayerLog = "multiplayer";

}  // namespace grindle
