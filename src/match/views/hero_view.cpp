/*
 * Shows a hero: his place, direction, pace, disguise and team colour, the ground that his blows
 * reach, and his death. OnUpdate takes the colour first and then goes one of two ways: a living
 * hero is moved and animated from the state of the entity, while an ended one gets OnEnded once
 * and is then left to the tweens started there. ShowLook settles which skin is worn before the
 * other steps run.
 */
#include "match/views/hero_view.h"

#include <algorithm>

#include "app/assets/animator_controllers.h"
#include "app/assets/game_asset_loader.h"
#include "config/gameplay/abilities.h"
#include "engine/animation/animator.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/mesh_drawable.h"
#include "engine/render/stage/side_mark.h"
#include "engine/render/stage/world_sprites.h"
#include "engine/tweens/properties.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/runtime/world_view_utils.h"
#include "match/views/entity_damage_indicator.h"
#include "match/views/swing_mark.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"

namespace grindle {
namespace {
constexpr float kTurnSpeed = 14;  // of what is left to turn, each second
constexpr double kSecondsOnTheFloor = 1.6;
}  // namespace

void HeroView::Inject(Container& scope) {
    scope.Get(hooks_, assets_, animations_);
}

void HeroView::Init(Entity& hero) {
    // OnEnded removes the object itself, since a dead hero stays on the floor for a while.
    View()->AutoRemove = false;
    animator_ = Object().Get<Animator>();
    animator_->SetController(animations_->Get("hero"));
    skin_ = Object().Get<SkinnedMeshRenderer>();
    shadow_ = Object().Get<FloorShadow>();
    mark_ = &Object().Add<SideMark>();
    swing_ = &Object().Add<SwingMark>();
    hero.Abilities->StartedPreProduceAbility.Add(Bind<&HeroView::OnCast>(this));
    Object().Add<EntityDamageIndicator>();
    // Animate measures the speed from here, so the first picture does not count the way from the
    // origin.
    lastPosition_ = hero.Position();
    const FVector facing = hero.Facing();
    if (facing.HasMagnitude()) {
        // Set at once, as Turn would let a new hero swing round from his default direction.
        Object().transform.SetRotation(WorldViewUtils::ToRotationY(facing));
    }
}

void HeroView::CleanUp() {}

void HeroView::OnUpdate() {
    if (!GetEntity()) return;
    Colour();
    if (View()->HasEnded()) {
        if (!std::exchange(ended_, true)) OnEnded();
        return;
    }
    ended_ = false;  // it was revived
    Object().transform.SetPosition(
        WorldViewUtils::ToVector3XZ(GetEntity()->Positioning->ViewPredictedPosition));
    ShowLook();
    Turn();
    Animate();
    ShowCast();
}

// Towards what it aims at, or else where it runs.
void HeroView::Turn() {
    const Entity& hero = *GetEntity();
    FVector facing = hero.Facing();
    if (!facing.HasMagnitude() && hero.Positioning->MovementDirectionIsMoving()) {
        facing = hero.Positioning->PositionMovementDirection();
    }
    // A hero who neither aims nor runs keeps the direction he had.
    if (!facing.HasMagnitude()) return;
    Transform& transform = Object().transform;
    // At 0.02 s a picture this turns 0.28 of what is left. The limit of 1 matters above about 0.07
    // s, where the hero would turn past his aim.
    const float part = std::min(1.0f, kTurnSpeed * GetEngine().time.delta);
    transform.SetRotation(
        glm::slerp(transform.Rotation(), WorldViewUtils::ToRotationY(facing), part));
}

void HeroView::Animate() {
    const Entity& hero = *GetEntity();
    const float delta = GetEngine().time.delta;
    // No time has passed, so there is nothing to divide by. lastPosition_ stays as it is, and the
    // distance counts in the next picture.
    if (delta <= 0) return;
    const FVector position = hero.Positioning->ViewPredictedPosition;
    const float speed =
        (position - std::exchange(lastPosition_, position)).Magnitude().FloatValue() / delta;
    // At least 1, so that a hero with a base speed of 0 does not cause a division by zero.
    const float full = std::max(1.0f, hero.Positioning->SpeedModifiers.BaseValue().FloatValue());
    // The pace is smoothed: at 0.02 s it makes up 0.24 of the difference. A sudden jump in
    // position counts as 1.2 at most.
    pace_ += (std::min(speed / full, 1.2f) - pace_) * std::min(1.0f, 12 * delta);
    animator_->SetFloat("moveForward", pace_);
    // Takes back what OnEnded set, in case the hero was revived.
    animator_->SetBool("isDead", false);
    animator_->SetBool("isAiming", hero.Facing().HasMagnitude());
}

// A blow shows the ground that it reaches; shots are seen themselves.
void HeroView::ShowCast() {
    // Taken out even when it is no cone, so a cast is looked at once.
    const AbilityTemplate* ability = std::exchange(cast_, nullptr);
    if (!ability || ability->aimingType != AimingType::Cone) return;
    const auto modified = [&](const Box<ModifiableValue>& value) {
        return ValueModifierUtils::GetModified(value, GetEntity()->Modifiers).FloatValue();
    };
    swing_->Show(modified(ability->distance), modified(ability->width),
                 hooks_->GetTeamColor(GetEntity()->Team()));
}

// Teams may change while the hero lives, his own or that of the user.
void HeroView::Colour() {
    const int team = GetEntity()->Team();
    const grindle::Colour colour = hooks_->GetTeamColor(team);
    skin_->OwnMaterial().colour = colour;
    if (disguiseSkin_) disguiseSkin_->OwnMaterial().colour = colour;
    mark_->foe = hooks_->IsFoe(team);
}

void HeroView::ShowLook() {
    const Entity& hero = *GetEntity();
    const bool isInvisible = hero.Effects->InvisibilityLock.IsLocked();
    const bool isSeen = hero.UserCanSeeEntity();
    const ScenoAsset* disguise = nullptr;
    for (const Ref<EffectGroup>& group : hero.Effects->Groups()) {
        const auto& visual = group->Effect.visual;
        // With several disguises the last one that has not ended wins.
        if (visual && visual->skin() && !group->HasEnded()) disguise = visual->skin();
    }
    // Has to come before the own skin is switched below, which depends on whether a disguise is
    // worn. An invisible hero takes his off, so that the hologram is his own body.
    PutOn(isInvisible ? nullptr : disguise);
    skin_->OwnMaterial().shader = isInvisible ? Shader::Hologram : Shader::Character;
    skin_->SetEnabled(isSeen && !disguiseSkin_);
    shadow_->SetEnabled(isSeen);
    mark_->SetEnabled(isSeen);
}

void HeroView::PutOn(const ScenoAsset* disguise) {
    // Loads and builds a model only when the disguise changes, not at each picture. Null takes the
    // old one off and leaves the own skin.
    if (std::exchange(disguise_, disguise) == disguise) return;
    if (disguiseSkin_) std::exchange(disguiseSkin_, nullptr)->Object().Destroy();
    const SceneObject* prototype = assets_->Load<SceneObject>(disguise);
    if (!prototype) return;
    disguiseSkin_ = GetEngine().Instantiate(*prototype, &Object()).Get<SkinnedMeshRenderer>();
    if (disguiseSkin_) disguiseSkin_->Wear(Object());
}

// --- The end

void HeroView::OnEnded() {
    const Entity& hero = *GetEntity();
    // A hero who is gone without dying leaves no body.
    if (!hero.IsDead() || hero.WasRemovedBeforeDeath) return Object().Destroy();
    mark_->SetEnabled(false);
    animator_->SetBool("isDead", true);
    if (hero.Positioning->HadFallenOffLevel()) {
        FallIntoPit();
    } else {
        KnockBack();
    }
    Object().DestroyAfter(kSecondsOnTheFloor);
}

void HeroView::FallIntoPit() {
    constexpr float kGravity = 2 * 9.81f;
    constexpr double kSeconds = 2;
    // Half of 19.62 times 2 s squared is 39.24, and a quadratic ease over the same time falls as
    // under constant gravity. The object is destroyed after 1.6 s, when it is about 25 deep and
    // still falling.
    constexpr auto kDepth = static_cast<float>(kGravity * kSeconds * kSeconds / 2);
    // Stays off, since ShowLook no longer runs for an ended hero.
    shadow_->SetEnabled(false);
    const glm::vec3 edge = WorldViewUtils::ToVector3XZ(GetEntity()->Position());
    Object().transform.SetPosition(edge);
    GetEngine().tweens.Start(To(WorldPlaceOf(Object()), edge - glm::vec3(0, kDepth, 0),
                                {.seconds = kSeconds, .ease = Ease::InQuad}));
}

// Away from who killed him, with his face towards him.
void HeroView::KnockBack() {
    constexpr float kDistance = 1.5f;
    const FixedNumber justNow = FixedNumber::FromTwoDecimal(30);
    const EntityAbilities& abilities = *GetEntity()->Abilities;
    // Without an attacker in the last 0.3 s the hero falls where he stands. The deadly cast is
    // only read after this check.
    if (!abilities.TryGetRecentAttacker(justNow)) return;
    const FVector from = abilities.LastReceivedDeadlyCastData()->Producer->Position();
    const FVector away = GetEntity()->Position() - from;
    // On the same spot there is no direction, and a vector of length 0 cannot be normalized.
    if (!away.HasMagnitude()) return;
    Transform& transform = Object().transform;
    const glm::vec3 way = glm::normalize(WorldViewUtils::ToVector3XZ(away));
    transform.SetRotation(WorldViewUtils::LookAlong(-way));
    // A hero at x 4 killed from x 1 slides to x 5.5 and looks back towards x 1.
    GetEngine().tweens.Start(To(WorldPlaceOf(Object()), transform.Position() + way * kDistance,
                                {.seconds = 0.5, .ease = Ease::OutCubic}));
}

}  // namespace grindle
