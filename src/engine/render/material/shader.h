#pragma once

#include <cstdint>

namespace grindle {

// The ways in which a surface can be drawn.
enum class Shader : uint8_t {
    Prop,         // lit, in flat colours
    Character,    // lit, with a rim, an outline in the material's colour, and a flash
    Hologram,     // see-through, with bright rims and running lines
    ControlZone,  // round plate of radius 1 that fills up like a clock and lights up when taken
    Glow,         // unlit, adds its light to what is behind it
    Crowd,        // a prop of which each part with a bone of its own hops: the higher timeFill is
    Sky,          // unlit, in the colours of the mesh
};

// Transparent surfaces are drawn after everything solid, the farthest first.
bool IsTransparent(Shader shader);
// Whether a surface changes by itself, whatever its material says.
bool MovesByItself(Shader shader);

}  // namespace grindle
