/*
 * Binds bone names to scene objects once, then sets their local transforms from a pose as offsets
 * from the stored rest, so showing pose after pose does not add up.
 */
#include "engine/animation/skeleton.h"

namespace grindle {

Skeleton::Skeleton(SceneObject& model, std::span<const std::string> bones) {
    for (const std::string& name : bones) {
        SceneObject* object = model.FindInChildren(name);
        // A name that is not found still takes a place, so bone i keeps matching pose[i].
        bones_.push_back({object, object ? object->transform.Local() : Pose{}});
    }
}

void Skeleton::Show(const SkeletonPose& pose) const {
    for (size_t i = 0; i < bones_.size(); ++i) {
        SceneObject* object = bones_[i].object.Get();
        if (!object) continue;
        const Pose& rest = bones_[i].rest;
        const BonePose& bone = pose[i];
        object->transform.SetLocal(
            {rest.position + bone.move, rest.rotation * bone.turn, rest.scale * bone.scale});
    }
}

}  // namespace grindle
