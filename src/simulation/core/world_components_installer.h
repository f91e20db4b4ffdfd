#pragma once

namespace grindle {

class GameWorld;

// Adds what the level's game mode needs, and the recorder or the player of recordings. Called once,
// before the first frame.
struct WorldComponentsInstaller {
    static void AddComponentsTo(GameWorld& world);
};

}  // namespace grindle
