#include "match/controls/hero_controls.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "config/gameplay/abilities.h"
#include "config/gameplay/gameplay_settings.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "match/runtime/local_player.h"
#include "match/runtime/world_view_utils.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"
#include "simulation/io/world_io.h"
#include "simulation/io/world_prediction.h"
#include "simulation/players/world_players.h"

namespace grindle {

void HeroControls::Inject(Container& scope) {
    scope.Get(world_, player_);
}

void HeroControls::OnUpdate() {
    ChooseHero();
    Entity* hero = world_->Players->UserEntity();
    if (!hero || !hero->IsAlive() || !hero->ControlInput || world_->HasEnded()) return;
    Steer(*hero);
    Fight(*hero);
}

void HeroControls::ChooseHero() {
    const Input& input = GetEngine().input;
    for (int i = 0; i < 4; ++i) {
        if (input.Pressed(static_cast<Key>(static_cast<int>(Key::Digit1) + i))) {
            player_->Choose(static_cast<size_t>(i));
        }
    }
}

// --- Walking

glm::vec2 HeroControls::Thumb(bool left) {
    constexpr float kReach = 0.09f;  // of the screen's width
    const Input& input = GetEngine().input;
    const float width = static_cast<float>(GetEngine().stage.screen.size.x);
    Stick& stick = sticks_[left ? 0 : 1];
    for (const Input::Touch& touch : input.Touches()) {
        const bool isLeft = touch.position.x < width / 2;
        if (touch.finger == stick.finger) {
            const glm::vec2 way = (touch.position - stick.start) / (kReach * width);
            const float length = glm::length(way);
            return length > 1 ? way / length : way;
        }
        if (stick.finger < 0 && isLeft == left) stick = {touch.finger, touch.position};
    }
    const auto holds = [&](const Input::Touch& touch) { return touch.finger == stick.finger; };
    if (std::none_of(input.Touches().begin(), input.Touches().end(), holds)) stick.finger = -1;
    return {};
}

void HeroControls::Steer(Entity& hero) {
    glm::vec2 direction = GetEngine().input.Direction() + Thumb(true);
    const float length = glm::length(direction);
    direction = length < 0.1f ? glm::vec2(0) : direction / std::max(1.0f, length);
    hero.ControlInput->QueueMoveDirection(OnGround(direction),
                                          world_->Setup.Gameplay.walkControlFallCheck);
}

FVector HeroControls::OnGround(glm::vec2 way) const {
    const Camera* camera = GetEngine().stage.MainCamera();
    const glm::vec3 right = camera ? camera->GetView().Right() : glm::vec3(1, 0, 0);
    return FVector::FromUnreliable(way.x * right.x - way.y * right.z,
                                   way.x * right.z + way.y * right.x);
}

// --- Fighting

std::optional<FVector> HeroControls::PointOnGround(glm::vec2 pixel) const {
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return {};
    const auto point = camera->GetView().ThroughScreen(pixel).Hit({0, 0, 0}, {0, 1, 0});
    return point ? std::optional(WorldViewUtils::ToVectorXZ(*point)) : std::nullopt;
}

void HeroControls::Fight(Entity& hero) {
    constexpr FixedNumber kAimSeconds = FixedNumber::FromTwoDecimal(30);
    const Input& input = GetEngine().input;
    const bool primary = input.ButtonHeld(0);
    const bool secondary = input.ButtonHeld(1) || input.ButtonHeld(2);
    if (input.Pressed(Key::Space)) {
        Use(hero, WeaponTypeAssignment::StartUltimate, hero.Position());
    }
    std::optional<FVector> target;
    if (primary || secondary) target = PointOnGround(input.MousePosition());
    const glm::vec2 thumb = Thumb(false);
    if (glm::length(thumb) > 0.3f) {
        constexpr float kFar = 8;
        target = hero.Position() + OnGround(thumb * kFar);
    }
    if (!target) return;
    const FVector way = *target - hero.Positioning->ViewPredictedPosition;
    if (way.HasMagnitude()) hero.ControlInput->SetUserAim(way.Normalized(), kAimSeconds);
    Use(hero, secondary ? WeaponTypeAssignment::Secondary : WeaponTypeAssignment::Primary, *target);
}

void HeroControls::Use(Entity& hero, WeaponTypeAssignment weapon, FVector target) {
    if (!hero.ControlInput->CanStartWeapon(weapon)) return;
    hero.ControlInput->SentWeaponUse();
    world_->IO->UserHeroUseWeapon(weapon, hero.Positioning->ViewPredictedPosition, target,
                                  std::max(world_->Frame(), world_->Prediction->PredictedFrame()));
}

}  // namespace grindle
