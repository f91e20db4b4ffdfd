#pragma once

#include <vector>

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/palette.h"

namespace grindle {

// What an arena is made of and what stands around it. Its prototype has the name of the arena; what
// else is in that stands where it was put, so each has landmarks of its own.
class ArenaLook : public Component {
  public:
    Colour ground = Colour::Hex(0x5F8F6B);
    Colour floor = palette::kFloor;
    Colour otherFloor = palette::kFloorEdge.Shaded(1.05f);  // every second tile
    Colour wall = palette::kStone;
    Colour obstacle = palette::kWood;
    Colour pit = palette::kInk.Shaded(0.5f);
    // Prototypes for a block of one by one. A cover is stretched over it, what stands in its middle
    // keeps its form.
    SceneObject* wallCover = nullptr;
    SceneObject* onWall = nullptr;
    SceneObject* obstacleCover = nullptr;
    SceneObject* onObstacle = nullptr;
    // Prototypes. On the side of the camera nothing may stand in the way of the view.
    std::vector<SceneObject*> scenery;
    std::vector<SceneObject*> lowScenery;

    static constexpr auto Fields() {
        using A = ArenaLook;
        return FieldsOf<&A::ground, &A::floor, &A::otherFloor, &A::wall, &A::obstacle, &A::pit,
                        &A::wallCover, &A::onWall, &A::obstacleCover, &A::onObstacle, &A::scenery,
                        &A::lowScenery>();
    }
};

}  // namespace grindle
