#pragma once

#include <glm/vec2.hpp>

namespace grindle {

// Where a rectangle lies in its parent. The anchors are two points of the parent, from (0, 0) at
// its lower left to (1, 1): the rectangle is as large as what lies between them plus sizeDelta. Its
// pivot, a point of its own measured the same way, stands at that point between the anchors plus
// anchoredPosition.
struct Placement {
    glm::vec2 anchorMin{0.5f};
    glm::vec2 anchorMax{0.5f};
    glm::vec2 pivot{0.5f};
    glm::vec2 anchoredPosition{0};
    glm::vec2 sizeDelta{100};

    glm::vec2 Size(glm::vec2 parentSize) const {
        return parentSize * (anchorMax - anchorMin) + sizeDelta;
    }
    // Both points count from the lower left of the parent.
    glm::vec2 AnchorPoint(glm::vec2 parentSize) const {
        return parentSize * (anchorMin + (anchorMax - anchorMin) * pivot);
    }
    glm::vec2 PivotPoint(glm::vec2 parentSize) const {
        return AnchorPoint(parentSize) + anchoredPosition;
    }

    // Offsets go from the lower anchor to the lower left corner, from the upper to the upper right.
    glm::vec2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
    glm::vec2 OffsetMax() const { return anchoredPosition + sizeDelta * (1.0f - pivot); }
    // Each offset moves one corner and leaves the other.
    void SetOffsetMin(glm::vec2 offset) {
        const glm::vec2 change = offset - OffsetMin();
        sizeDelta -= change;
        anchoredPosition += change * (1.0f - pivot);
    }
    void SetOffsetMax(glm::vec2 offset) {
        const glm::vec2 change = offset - OffsetMax();
        sizeDelta += change;
        anchoredPosition += change * pivot;
    }

    friend bool operator==(const Placement&, const Placement&) = default;
};

}  // namespace grindle
