#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/animation/animation_clip.h"
#include "engine/objects/scene_object.h"

namespace grindle {

// The objects that clips move, found by their names below a model, and how they stood when they
// were found.
class Skeleton {
  public:
    Skeleton() = default;
    // Finds the first object of each name, parents before children. A bone that the model does not
    // have is simply not moved.
    Skeleton(SceneObject& model, std::span<const std::string> bones);

    void Show(const SkeletonPose& pose) const;

  private:
    struct Bone {
        Weak<SceneObject> object;
        Pose rest;
    };
    std::vector<Bone> bones_;
};

}  // namespace grindle
