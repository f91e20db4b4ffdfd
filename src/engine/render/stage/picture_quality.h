#pragma once

namespace grindle {

// How much the picture may cost. Weak devices get less of it.
struct PictureQuality {
    int framesPerSecond = 60;  // at most
    int samples = 4;           // for each pixel; a window takes them when it is opened
    float particles = 1;       // of those that effects are made with

    bool operator==(const PictureQuality&) const = default;
};

}  // namespace grindle
