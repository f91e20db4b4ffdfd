#pragma once

#include <fstream>
#include <memory>

#include "config/root/game_config.h"

namespace grindle {

// The game's data as it was one day. It never changes, so what changes a match is a rule.
inline std::shared_ptr<GameConfig> ReadKnownGame(TesselRoot& root) {
    std::ifstream file("tests/simulation/core/known_game.bytes", std::ios::binary);
    const std::vector<uint8_t> bytes{std::istreambuf_iterator<char>(file), {}};
    return ReadDatabase<GameConfig>(bytes, root);
}

}  // namespace grindle
