#pragma once

#include <glm/vec2.hpp>
#include <vector>

#include "engine/render/rect.h"

namespace grindle {

class SceneObject;

// Where something stands already, seen from above.
class TakenPlaces {
  public:
    TakenPlaces() = default;
    // Takes the places of all that is drawn below an object.
    explicit TakenPlaces(const SceneObject& parent);

    void Add(const Rect& area) { areas_.push_back(area); }
    bool IsFree(glm::vec2 place, float radius) const;

  private:
    std::vector<Rect> areas_;
};

}  // namespace grindle
