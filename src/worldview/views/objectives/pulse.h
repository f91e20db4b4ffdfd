#pragma once

namespace grindle {

// How the props of objectives move when something about them changes. Both take a part of the way,
// from 0 to 1.

// A pulse, up to 1 and back.
constexpr float Pulse(float part) {
    return part <= 0.5f ? 2 * part : 2 * (1 - part);
}

// An easing that swings back a little before it starts, and beyond its end.
constexpr float EaseInOut(float part) {
    const float there = 2 * part;
    if (there < 1) return 0.5f * there * there * (3.6f * there - 2.6f);
    const float back = there - 2;
    return 0.5f * (back * back * (3.6f * back + 2.6f) + 2);
}

}  // namespace grindle
