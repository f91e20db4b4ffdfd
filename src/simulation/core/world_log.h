#pragma once

#include <span>
#include <string>

namespace grindle {

class LogValue;
class WorldSetup;

// Whatever the world tells goes into the log of the program.
void LogWorld(WorldSetup& setup);

// The pieces of a message as one text. They bring their own blanks.
std::string JoinLog(std::span<const LogValue> pieces);

}  // namespace grindle
