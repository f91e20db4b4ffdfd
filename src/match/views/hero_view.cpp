#include "match/views/hero_view.h"

#include <algorithm>

#include "config/gameplay/abilities.h"
#include "engine/animation/animator.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/palette.h"
#include "engine/render/stage/mesh_drawable.h"
#include "engine/render/stage/side_mark.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/runtime/world_view_utils.h"
#include "match/views/swing_mark.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"

namespace grindle {
namespace {
constexpr float kTurnSpeed = 14;  // of what is left to turn, each second
constexpr float kFlashSeconds = 0.18f;
constexpr double kSecondsOnTheFloor = 1.6;
}  // namespace

void HeroView::Inject(Container& scope) {
    scope.Get(hooks_);
}

void HeroView::OnShown() {
    animator_ = Object().Get<Animator>();
    animator_->SetController(GetEntity() ? animator_->Controller() : nullptr);
    skin_ = Object().Get<SkinnedMeshRenderer>();
    mark_ = &Object().Add<SideMark>();
    swing_ = &Object().Add<SwingMark>();
    if (GetEntity() == hooks_->UserEntity()) aim_ = &Object().Add<AimLine>();
    GetEntity()->Abilities->StartedPreProduceAbility.Add(Bind<&HeroView::OnCast>(this));
    GetEngine().audio.Post("spawn", &Object());
    lastPosition_ = GetEntity()->Position();
    lastHealth_ = GetEntity()->Health().FloatValue();
    const FVector facing = GetEntity()->Facing();
    if (facing.HasMagnitude()) {
        Object().transform.SetRotation(WorldViewUtils::ToRotationY(facing));
    }
}

void HeroView::OnUpdate() {
    EntityView::OnUpdate();
    if (!GetEntity()) return;
    Colour();
    Flash();
    if (HasEnded()) return;
    Turn();
    Animate();
    ShowCast();
    ShowAim();
}

void HeroView::OnEnded() {
    animator_->SetBool("isDead", true);
    mark_->SetEnabled(false);
    if (aim_) aim_->SetEnabled(false);
    GetEngine().audio.Post("death", &Object());
    Object().DestroyAfter(kSecondsOnTheFloor);
}

// Towards what it aims at, or else where it runs.
void HeroView::Turn() {
    const Entity& hero = *GetEntity();
    FVector facing = hero.Facing();
    if (!facing.HasMagnitude() && hero.Positioning->MovementDirectionIsMoving()) {
        facing = hero.Positioning->PositionMovementDirection();
    }
    if (!facing.HasMagnitude()) return;
    Transform& transform = Object().transform;
    const float part = std::min(1.0f, kTurnSpeed * GetEngine().time.delta);
    transform.SetRotation(
        glm::slerp(transform.Rotation(), WorldViewUtils::ToRotationY(facing), part));
}

void HeroView::Animate() {
    const Entity& hero = *GetEntity();
    const float delta = GetEngine().time.delta;
    if (delta <= 0) return;
    const FVector position = hero.Positioning->ViewPredictedPosition;
    const float speed =
        (position - std::exchange(lastPosition_, position)).Magnitude().FloatValue() / delta;
    const float full = std::max(1.0f, hero.Positioning->SpeedModifiers.BaseValue().FloatValue());
    pace_ += (std::min(speed / full, 1.2f) - pace_) * std::min(1.0f, 12 * delta);
    animator_->SetFloat("moveForward", pace_);
    animator_->SetBool("isDead", false);
    animator_->SetBool("isAiming", hero.Facing().HasMagnitude());
}

// A blow shows the ground that it reaches; shots are seen themselves.
void HeroView::ShowCast() {
    const AbilityTemplate* ability = std::exchange(cast_, nullptr);
    if (!ability) return;
    if (ability->aimingType != AimingType::Cone) {
        GetEngine().audio.Post("shot-light", &Object());
        return;
    }
    const auto modified = [&](const Box<ModifiableValue>& value) {
        return ValueModifierUtils::GetModified(value, GetEntity()->Modifiers).FloatValue();
    };
    swing_->Show(modified(ability->distance), modified(ability->width),
                 hooks_->GetTeamColor(GetEntity()->Team()));
    GetEngine().audio.Post("swing", &Object());
}

void HeroView::ShowAim() {
    if (!aim_) return;
    const FVector aim = GetEntity()->ControlInput->UserInputAim();
    const AbilityTemplate* weapon =
        GetEntity()->Abilities->GetCurrentWeaponAbility(WeaponTypeAssignment::Primary);
    aim_->direction = {aim.X().FloatValue(), aim.Y().FloatValue()};
    aim_->reach =
        aim.HasMagnitude() && weapon
            ? ValueModifierUtils::GetModified(weapon->distance, GetEntity()->Modifiers).FloatValue()
            : 0;
}

// Teams may change while the hero lives, his own or that of the user.
void HeroView::Colour() {
    const int team = GetEntity()->Team();
    skin_->OwnMaterial().colour = hooks_->GetTeamColor(team);
    mark_->foe = hooks_->IsFoe(team);
}

void HeroView::Flash() {
    const float health = GetEntity()->Health().FloatValue();
    const float change = health - std::exchange(lastHealth_, health);
    if (std::abs(change) >= 1) {
        flash_ = kFlashSeconds;
        flashIsHeal_ = change > 0;
        if (change < 0) animator_->SetTrigger("onHit");
        GetEngine().audio.Post(flashIsHeal_ ? "heal" : "hit-light", &Object());
    } else if (flash_ <= 0) {
        return;
    }
    flash_ = std::max(0.0f, flash_ - GetEngine().time.delta);
    const grindle::Colour colour = flashIsHeal_ ? palette::kHeal : palette::kPaper;
    skin_->OwnMaterial().flashColour = colour.WithAlpha(0.7f * flash_ / kFlashSeconds);
}

}  // namespace grindle
