#pragma once

#include <glm/vec3.hpp>

#include "engine/render/colour.h"

namespace grindle {

// What becomes of dark, middling and bright surfaces: grey leaves them alone, any other colour
// draws them there.
struct ColourGrade {
    static constexpr Colour kNone{0.5f, 0.5f, 0.5f};

    Colour low = kNone;
    Colour mid = kNone;
    Colour high = kNone;

    bool operator==(const ColourGrade&) const = default;
};

// One sun, and the soft light that comes from everywhere: the sky's from above, the ground's from
// below.
struct Lighting {
    glm::vec3 towardsSun{-0.45f, 0.8f, -0.4f};
    Colour sun = Colour::Hex(0x85796A);
    Colour sky = Colour::Hex(0x7D84A0);
    Colour ground = Colour::Hex(0x6C6580);
    ColourGrade grade;

    bool operator==(const Lighting&) const = default;
};

}  // namespace grindle
