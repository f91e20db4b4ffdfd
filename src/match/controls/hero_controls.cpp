#include "match/controls/hero_controls.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "engine/ui/events/pointer_event.h"
#include "engine/ui/graphics/graphic.h"
#include "match/controls/hero_actions.h"
#include "match/runtime/hero_numbers.h"
#include "match/runtime/world_sceno_runner.h"
#include "match/runtime/world_view_utils.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/players/world_players.h"

namespace grindle {

const HeroControls::WeaponKey* HeroControls::KeyOf(WeaponTypeAssignment weapon) {
    static constexpr WeaponKey kKeys[] = {
        {WeaponTypeAssignment::Primary, "mouse-left", ""},
        {WeaponTypeAssignment::Secondary, "mouse-right", ""},
        {WeaponTypeAssignment::StartUltimate, "", "key-space"},
    };
    const auto fires = [&](const WeaponKey& key) { return key.weapon == weapon; };
    const auto* key = std::find_if(std::begin(kKeys), std::end(kKeys), fires);
    return key == std::end(kKeys) ? nullptr : key;
}

void HeroControls::Inject(Container& scope) {
    scope.Get(player_, hero_, world_, gameConfig_);
    scope.Find(user_);
}

void HeroControls::OnUpdate() {
    NoticeDevices();
    ChooseHero();
    if (!hero_->Hero()) return hero_->EndAim(*this);
    Steer();
    Fight();
}

void HeroControls::NoticeDevices() {
    for (const WindowEvent& event : GetEngine().input.Events()) {
        if (event.kind == WindowEvent::Kind::KeyDown) usesKeys_ = true;
        if (event.kind != WindowEvent::Kind::PointerDown) continue;
        usesKeys_ = event.pointer < 0;
        if (event.pointer == Input::kMouse) mouseFires_ = !IsOnButton(event.position);
    }
}

void HeroControls::ChooseHero() {
    const Input& input = GetEngine().input;
    const auto last = static_cast<int>(Key::Digit9);
    for (int digit = static_cast<int>(Key::Digit1); digit <= last; ++digit) {
        if (!input.Pressed(static_cast<Key>(digit)) || !world_->Players->User()) continue;
        const auto heroes = HeroesByNumber(*world_, *gameConfig_);
        const auto index = static_cast<size_t>(digit - static_cast<int>(Key::Digit1));
        if (index >= heroes.size()) continue;
        const CharacterTO* hero = FindUsersHero(*world_, *gameConfig_, user_, *heroes[index]);
        if (hero) player_->Want(*hero);
    }
}

// Up is where the camera looks. Thumbs may steer as long as no key does.
void HeroControls::Steer() {
    const glm::vec2 keys = GetEngine().input.Direction();
    const bool steers = keys != glm::vec2(0);
    if (!std::exchange(steers_, steers) && !steers) return;
    const Camera* camera = GetEngine().stage.MainCamera();
    const glm::vec3 right = camera ? camera->GetView().Right() : glm::vec3(1, 0, 0);
    const glm::vec2 way(keys.x * right.x - keys.y * right.z, keys.x * right.z + keys.y * right.x);
    const glm::vec2 direction = way / std::max(1.0f, glm::length(way));
    hero_->Move(FVector::FromUnreliable(direction.x, direction.y));
}

void HeroControls::Fight() {
    const Input& input = GetEngine().input;
    const auto fire = [&](WeaponTypeAssignment weapon) {
        hero_->StartAim(*this, weapon);
        AimAtMouse(weapon);
        hero_->Use(weapon);
    };
    if (input.Pressed(Key::Space)) fire(WeaponTypeAssignment::StartUltimate);
    if (input.ButtonHeld(1) || input.ButtonHeld(2)) {
        fire(WeaponTypeAssignment::Secondary);
    } else if (input.ButtonHeld(0) && mouseFires_) {
        fire(WeaponTypeAssignment::Primary);
    } else {
        hero_->EndAim(*this);
    }
}

// A click on a button of the HUD is no shot.
bool HeroControls::IsOnButton(glm::vec2 pixel) const {
    const Graphic* graphic = GetEngine().ui.Find(pixel);
    return graphic && GetComponentInParents<ClickHandler>(graphic->Object(), true);
}

void HeroControls::AimAtMouse(WeaponTypeAssignment weapon) {
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return;
    const Ray sight = camera->GetView().ThroughScreen(GetEngine().input.MousePosition());
    const auto point = sight.Hit({0, 0, 0}, {0, 1, 0});
    if (!point) return;
    const FVector way =
        WorldViewUtils::ToVectorXZ(*point) - hero_->Hero()->Positioning->ViewPredictedPosition;
    hero_->Aim(*this, way, std::min(way.Magnitude(), hero_->RangeOf(weapon)));
}

}  // namespace grindle
