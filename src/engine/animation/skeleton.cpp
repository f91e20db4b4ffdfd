#include "engine/animation/skeleton.h"

namespace grindle {

namespace {

SceneObject* FindBelow(const SceneObject& object, std::string_view name) {
    for (SceneObject* child : object.Children()) {
        if (child->name == name) return child;
        if (SceneObject* found = FindBelow(*child, name)) return found;
    }
    return nullptr;
}

}  // namespace

Skeleton::Skeleton(SceneObject& model, std::span<const std::string> bones) {
    for (const std::string& name : bones) {
        SceneObject* object = FindBelow(model, name);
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
