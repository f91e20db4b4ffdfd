/*
 * Turns or moves objects every frame, either by adding small steps, by swinging about a remembered
 * pose, or by copying another object.
 */
#include "worldview/views/parts/rotators.h"

#include <cmath>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"

namespace grindle {

void ConstantRotate::OnUpdate() {
    Transform& transform = Object().transform;
    // The step is multiplied on the right for the object's own axes and on the left for those of
    // the world.
    const glm::quat step = FromEuler(Rotation * GetEngine().time.delta);
    if (Local) {
        transform.SetLocalRotation(transform.Local().rotation * step);
    } else {
        transform.SetRotation(step * transform.Rotation());
    }
}

void SinRotate::CopyFrom(const SinRotate& other) {
    Rotation = other.Rotation;
    Speed = other.Speed;
    Local = other.Local;
}

void SinRotate::OnWake() {
    const Transform& transform = Object().transform;
    initialRotation_ = ToEuler(Local ? transform.Local().rotation : transform.Rotation());
}

void SinRotate::OnUpdate() {
    // Taken from the game time itself rather than summed up, so the swing does not drift.
    const auto swing = static_cast<float>(std::sin(GetEngine().time.game * Speed));
    const glm::quat rotation = FromEuler(initialRotation_ + swing * Rotation);
    if (Local) {
        Object().transform.SetLocalRotation(rotation);
    } else {
        Object().transform.SetRotation(rotation);
    }
}

void MatchTransfrom::OnLateUpdate() {
    // The target is taken over in OnEnable, so a later change to it waits for the next enabling.
    if (!followed_) return;
    const Transform& other = followed_->transform;
    if (matchPosition) Object().transform.SetPosition(other.Position());
    if (matchRotation) Object().transform.SetRotation(other.Rotation());
}

}  // namespace grindle
