#pragma once

#include <glm/vec3.hpp>
#include <string>

#include "engine/render/view/draw_list.h"

namespace grindle {

// Lines, rings and texts over the scene, for those who edit it.
class Gizmos {
  public:
    explicit Gizmos(DrawList& list) : list_(list) {}

    Colour colour;

    void Line(glm::vec3 from, glm::vec3 to);
    // An arrow with a head at its end.
    void Arrow(glm::vec3 from, glm::vec3 to);
    void WireSphere(glm::vec3 centre, float radius);  // seen from above: a ring
    void Sphere(glm::vec3 centre, float radius);
    void Text(glm::vec3 place, const std::string& text, float size = 0.5f);

  private:
    DrawList& list_;
};

// What shapes are put together from. Colours that are see-through lie flat on the floor.
void DrawPillar(DrawList& list, glm::vec3 place, float radius, float height, Colour colour);
void DrawSegment(DrawList& list, glm::vec3 from, glm::vec3 to, float radius, float height,
                 Colour colour);

}  // namespace grindle
