#include "match/controls/hero_controls.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "match/runtime/world_sceno_runner.h"
#include "match/runtime/world_view_utils.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"

namespace grindle {

void HeroControls::Inject(Container& scope) {
    scope.Get(player_);
    actions_ = std::make_unique<HeroActions>(scope.Get<GameWorld>());
}

void HeroControls::OnUpdate() {
    ChooseHero();
    if (!actions_->Hero()) return;
    Steer();
    Fight();
}

void HeroControls::ChooseHero() {
    const Input& input = GetEngine().input;
    const auto& heroes = player_->Characters();
    for (size_t i = 0; i < heroes.size(); ++i) {
        const auto digit = static_cast<Key>(static_cast<size_t>(Key::Digit1) + i);
        if (input.Pressed(digit)) player_->Want(*heroes[i]);
    }
}

// Up is where the camera looks.
void HeroControls::Steer() {
    const glm::vec2 keys = GetEngine().input.Direction();
    const Camera* camera = GetEngine().stage.MainCamera();
    const glm::vec3 right = camera ? camera->GetView().Right() : glm::vec3(1, 0, 0);
    const glm::vec2 way(keys.x * right.x - keys.y * right.z, keys.x * right.z + keys.y * right.x);
    const glm::vec2 direction = way / std::max(1.0f, glm::length(way));
    actions_->Move(FVector::FromUnreliable(direction.x, direction.y));
}

void HeroControls::Fight() {
    const Input& input = GetEngine().input;
    const auto fire = [&](WeaponTypeAssignment weapon) {
        AimAtMouse(weapon);
        actions_->Use(weapon);
    };
    if (input.Pressed(Key::Space)) fire(WeaponTypeAssignment::StartUltimate);
    if (input.ButtonHeld(1) || input.ButtonHeld(2)) {
        fire(WeaponTypeAssignment::Secondary);
    } else if (input.ButtonHeld(0)) {
        fire(WeaponTypeAssignment::Primary);
    }
}

void HeroControls::AimAtMouse(WeaponTypeAssignment weapon) {
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return;
    const Ray sight = camera->GetView().ThroughScreen(GetEngine().input.MousePosition());
    const auto point = sight.Hit({0, 0, 0}, {0, 1, 0});
    if (!point) return;
    const FVector way =
        WorldViewUtils::ToVectorXZ(*point) - actions_->Hero()->Positioning->ViewPredictedPosition;
    actions_->Aim(way, std::min(way.Magnitude(), actions_->RangeOf(weapon)));
}

}  // namespace grindle
