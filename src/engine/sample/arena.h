#pragma once

#include <glm/mat4x4.hpp>
#include <memory>
#include <span>
#include <vector>

#include "engine/render/mesh/mesh.h"
#include "engine/render/view/draw_list.h"

namespace grindle {

enum class PropKind { Crate, Barrel, Tree, Rock, Brazier };

struct PropPlace {
    PropKind kind;
    glm::vec2 place;  // x and z
    float turn = 0;   // in radians
};

// The floor, the walls and the things that stand around.
class Arena {
  public:
    explicit Arena(std::span<const PropPlace> props);

    void Draw(DrawList& list) const;

  private:
    struct Kind {
        std::shared_ptr<const Mesh> mesh;
        float shadow;  // radius
    };
    struct Prop {
        const Kind* kind;
        glm::mat4 pose;
    };
    static std::vector<Kind> BuildKinds();

    std::shared_ptr<const Mesh> ground_;
    std::vector<Kind> kinds_ = BuildKinds();
    std::vector<Prop> props_;
};

// A soft dark disc under something that stands on the floor.
void DrawShadow(DrawList& list, glm::vec3 place, float radius, float strength = 0.45f);

}  // namespace grindle
