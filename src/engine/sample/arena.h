#pragma once

#include <glm/mat4x4.hpp>
#include <memory>
#include <vector>

#include "engine/render/material/material.h"
#include "engine/render/mesh/mesh.h"
#include "engine/render/view/draw_list.h"

namespace grindle {

// The floor, the walls and the things that stand around.
class Arena {
  public:
    // With so many props, spread evenly and always the same way.
    explicit Arena(int props);

    void Draw(DrawList& list) const;

  private:
    struct Prop {
        const Mesh* mesh;
        glm::mat4 pose;
        float shadow;  // radius
    };

    std::shared_ptr<const Mesh> ground_;
    std::vector<std::shared_ptr<const Mesh>> kinds_;
    std::vector<Prop> props_;
    Material material_;
};

// A soft dark disc under something that stands on the floor.
void DrawShadow(DrawList& list, glm::vec3 place, float radius, float strength = 0.45f);
// A flat space on the floor: x to the right, y away from the viewer.
glm::mat4 OnFloor(glm::vec3 place);

}  // namespace grindle
