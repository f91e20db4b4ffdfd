#pragma once

namespace grindle {

class WorldSetup;

// Whatever the world tells goes into the log of the program.
void LogWorld(WorldSetup& setup);

}  // namespace grindle
