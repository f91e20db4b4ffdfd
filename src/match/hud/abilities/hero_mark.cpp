/*
 * Finds the user's hero and his view once, then in every late update either lets the derived mark
 * refresh itself or destroys the object.
 */
#include "match/hud/abilities/hero_mark.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/camera.h"
#include "simulation/core/world.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void HeroMark::Inject(Container& scope) {
    const auto& hooks = scope.Get<WorldScenoHooks>();
    hero_ = hooks.UserEntity();
    view_ = hooks.UserEntityView();
}

void HeroMark::OnLateUpdate() {
    // The hero is tested first because the rest is read through him, and UpdateMark may then use
    // Hero() and View(), which do not check for null.
    if (hero_ && hero_->IsAlive() && !hero_->World->HasEnded() && view_) return UpdateMark();
    if (destroyWhenEntityDestroyed) Object().Destroy();
}

void HeroMark::StandWithHero() const {
    Transform& transform = Object().transform;
    if (const Camera* camera = GetEngine().stage.MainCamera()) {
        // Only the turn about the vertical axis comes from the camera; the object's own tilt is
        // kept.
        glm::vec3 turn = ToEuler(transform.Local().rotation);
        turn.y = ToEuler(camera->Object().transform.Rotation()).y;
        transform.SetLocalRotation(FromEuler(turn));
    }
    transform.SetPosition(View().Position());
}

}  // namespace grindle
