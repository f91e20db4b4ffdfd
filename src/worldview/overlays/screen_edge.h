#pragma once

#include "engine/ui/ui_rect.h"

namespace grindle {

// Where an element is held that follows something out of sight, and how an arrow on its own edge
// then points there.
struct EdgePlace {
    glm::vec2 position;
    bool isInside;
    glm::vec2 arrowAnchor;  // on the element, from its lower left
    float arrowAngle;       // degrees, for an arrow that points left when it is not turned
};

// Holds a position within the limits; one that is on a limit is still inside.
EdgePlace HoldInside(glm::vec2 position, const Rect& limits);

// Turns the arrow, which may be missing.
void PlaceArrow(UiRect* arrow, const EdgePlace& place);

}  // namespace grindle
