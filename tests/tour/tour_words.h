#pragma once

#include <glm/vec2.hpp>
#include <span>

namespace grindle {

// Plays so many matches to their end, in all modes, and prints which big words lay on others in a
// window of one of these sizes. Returns how many pairs there were.
int PrintCoveredWords(int matches, std::span<const glm::ivec2> windows);

}  // namespace grindle
