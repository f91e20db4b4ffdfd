#pragma once

#include <cstdint>

namespace grindle {

// The clocks of the engine. They stand still within a frame.
struct FrameTime {
    double game = 0;  // seconds since the start, as the game counts them: slower, faster or not
    double real = 0;  // on the wall
    float delta = 0;  // of the game, since the last frame
    float realDelta = 0;
    float scale = 1;  // how fast the game's clock runs, from the next frame on
    int64_t frame = 0;

    void Advance(double seconds) {
        realDelta = static_cast<float>(seconds);
        delta = realDelta * scale;
        real += seconds;
        game += seconds * scale;
        ++frame;
    }
};

}  // namespace grindle
