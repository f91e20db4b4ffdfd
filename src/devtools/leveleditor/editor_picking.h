#pragma once

#include <vector>

#include "engine/render/view/view.h"

namespace grindle {

class LevelEditorRoot;
class SceneObject;

// Something that the pointer is over, and where it touches it.
struct PickedThing {
    SceneObject* object = nullptr;
    glm::vec3 place{0};
    float size = 0;
};

// All that the pointer is over. What tests put there comes first, then the smallest. The points of
// a line are things of their own while it or one of them is selected.
std::vector<PickedThing> FindThingsAt(const LevelEditorRoot& root, const SceneObject* selected,
                                      const Ray& sight);

}  // namespace grindle
