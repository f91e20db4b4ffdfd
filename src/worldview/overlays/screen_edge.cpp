#include "worldview/overlays/screen_edge.h"

#include <glm/common.hpp>
#include <glm/gtc/quaternion.hpp>

namespace grindle {

EdgePlace HoldInside(glm::vec2 position, const Rect& limits) {
    // The arrow's angles from the lower left to the upper right of the screen. Inside, it points
    // down at what is followed.
    constexpr float kAngles[3][3] = {{45, 90, 135}, {0, 90, 180}, {-45, 270, 225}};
    const auto side = [&](int axis) {
        return position[axis] < limits.min[axis] ? 0 : position[axis] > limits.max[axis] ? 2 : 1;
    };
    const int x = side(0);
    const int y = side(1);
    const bool isInside = x == 1 && y == 1;
    return {.position = glm::clamp(position, limits.min, limits.max),
            .isInside = isInside,
            .arrowAnchor = isInside ? glm::vec2(0.5f, 0) : glm::vec2(x, y) * 0.5f,
            .arrowAngle = kAngles[y][x]};
}

void PlaceArrow(UiRect* arrow, const EdgePlace& place) {
    if (!arrow) return;
    Placement placement = arrow->GetPlacement();
    placement.anchorMin = placement.anchorMax = place.arrowAnchor;
    placement.anchoredPosition = {0, 0};
    arrow->Place(placement);
    arrow->Object().transform.SetLocalRotation(
        glm::angleAxis(glm::radians(place.arrowAngle), glm::vec3(0, 0, 1)));
}

}  // namespace grindle
