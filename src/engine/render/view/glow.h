#pragma once

namespace grindle {

// Light that spills over from the bright parts of a picture.
struct Glow {
    float intensity = 0.3f;
    float radius = 1;  // how far it spreads with each pass
    int passes = 3;
};

}  // namespace grindle
