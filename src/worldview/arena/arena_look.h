#pragma once

#include <glm/vec3.hpp>
#include <vector>

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/palette.h"

namespace grindle {

// The colours of an arena and what stands around it, on the top object of its prototype. All else
// in that prototype stays where it was put: the landmarks of this arena.
class ArenaLook : public Component {
  public:
    Colour floor = palette::kFloor;
    Colour otherFloor = palette::kFloorEdge.Shaded(1.05f);  // every second tile
    Colour shadow{0.70f, 0.72f, 0.83f};                     // what a shadow leaves of colours
    Colour wall = palette::kStone;
    Colour obstacle = palette::kWood;
    Colour pit = palette::kInk.Shaded(0.5f);
    Colour ground = Colour::Hex(0x5F8F6B);  // around the floor
    Colour night = Colour::Hex(0x232A4A);   // where the ground ends, so that the fight is brightest
    Colour horizon = Colour::Hex(0xC9D4E8);
    Colour sky = Colour::Hex(0x4E78B8);
    // Prototypes for a block of one by one. A cover is stretched over it, what stands in its middle
    // keeps its form.
    SceneObject* wallCover = nullptr;
    SceneObject* onWall = nullptr;
    SceneObject* otherWallCover = nullptr;  // every second pair of walls, where there is one
    SceneObject* onOtherWall = nullptr;
    SceneObject* obstacleCover = nullptr;
    SceneObject* onObstacle = nullptr;
    // Prototypes of flat things that gather on the floor where nobody walks.
    std::vector<SceneObject*> litter;
    // Prototypes of the scenery; low ones stand where others would hide the arena.
    std::vector<SceneObject*> scenery;
    std::vector<SceneObject*> lowScenery;
    // Rows of seats at the far side, at those to the left and right, and at that of the camera;
    // what they are made of, and what people wear there.
    glm::vec3 seats{0};
    Colour seat = palette::kStone;
    std::vector<Colour> people;

    static constexpr auto Fields() {
        using A = ArenaLook;
        return FieldsOf<&A::floor, &A::otherFloor, &A::shadow, &A::wall, &A::obstacle, &A::pit,
                        &A::ground, &A::night, &A::horizon, &A::sky, &A::wallCover, &A::onWall,
                        &A::otherWallCover, &A::onOtherWall, &A::obstacleCover, &A::onObstacle,
                        &A::litter, &A::scenery, &A::lowScenery, &A::seats, &A::seat, &A::people>();
    }
};

}  // namespace grindle
