#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "engine/objects/fields.h"

namespace grindle {

// One shape of a mesh, as prototypes write it. A mesh is an object of named groups, so that whoever
// extends a prototype can replace or take away a single one:
//
//     "mesh": {
//         "legs": [
//             {"paint": "#3F5560", "bone": "leg_r", "mirror": true,
//              "capsule": [0.13, 0.11], "from": [0.16, 0.6, 0], "to": [0.16, 0.25, 0]},
//             {"paint": "#1B2036", "mirror": true, "box": [0.23, 0.18, 0.38], "at": [0.16, 0.09,
//             0]}
//         ],
//         "hat": [{"shade": 1, "ball": 0.3, "at": [0, 1.6, 0]}]
//     }
//
// Paint and bone hold until the end of the group, or until others follow. A group begins with the
// material's colour and without a bone.
struct AuthoredShape {
    // A shape has exactly one of these.
    glm::vec3 box{0};             // its size
    glm::vec3 ball{0};            // its radii
    glm::vec2 cylinder{0};        // the radii at its ends
    glm::vec2 capsule{0};         // the same, with round ends
    glm::vec2 tube{0};            // the same without ends, which cost much where nobody sees them
    float disc = 0;               // its radius; flat on the floor
    std::vector<glm::vec2> wall;  // its outline in x and z

    glm::vec3 at{0};             // the centre of a box, a ball or a disc
    glm::quat turn{1, 0, 0, 0};  // how those are turned, about there
    glm::vec3 from{0};           // where other shapes begin and end; of a wall only y counts
    glm::vec3 to{0};
    float bevel = 0;
    int sides = 0;        // corners of what is round; 0 leaves it to the shape
    glm::vec3 repeat{1};  // so many of them along x, y and z, this far apart
    glm::vec3 step{0};
    bool mirror = false;  // once more with x turned round; a bone "x_r" becomes "x_l"

    Colour paint{0, 0, 0, -1};
    float shade = -1;  // paints in the material's colour, this bright
    std::string bone;

    static constexpr auto Fields() {
        using S = AuthoredShape;
        return FieldsOf<&S::box, &S::ball, &S::cylinder, &S::capsule, &S::tube, &S::disc, &S::wall,
                        &S::at, &S::turn, &S::from, &S::to, &S::bevel, &S::sides, &S::repeat,
                        &S::step, &S::mirror, &S::paint, &S::shade, &S::bone>();
    }
};

}  // namespace grindle
