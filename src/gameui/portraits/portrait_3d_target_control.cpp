#include "gameui/portraits/portrait_3d_target_control.h"

#include <cmath>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"

namespace grindle {

void Portrait3DTargetRotatable::OnDrag(const PointerEvent& event) {
    if (!target_) return;
    const float inches = -event.moved.x / static_cast<float>(GetEngine().stage.screen.dpi);
    Transform& transform = target_->transform;
    transform.SetRotation(transform.Rotation() * FromEuler(MappingX * inches));
}

void Portrait3DTargetSwing::SetTarget(SceneObject* target) {
    Portrait3DTargetControl::SetTarget(target);
    if (target) baseRotation_ = target->transform.Rotation();
}

void Portrait3DTargetSwing::OnUpdate() {
    if (!target_) return;
    const auto seconds = static_cast<float>(GetEngine().time.game);
    target_->transform.SetRotation(baseRotation_ * FromEuler(Rotation * std::sin(seconds * Speed)));
}

}  // namespace grindle
