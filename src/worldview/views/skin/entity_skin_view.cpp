#include "worldview/views/skin/entity_skin_view.h"

#include "app/features/game_features.h"
#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "gameui/heroes/entity_skin_view_animator.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "scenekit/signals/auto_signal_detach.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/combo_counter_effect.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/effects/entity_push_pull_effect.h"
#include "simulation/effects/parkour_movement_effect.h"
#include "simulation/effects/weapon_combo_effect.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/entity_position.h"
#include "simulation/level/world_layout.h"
#include "worldview/views/skin/death_sequence.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

CharacterSkinGenerator::CreateRequest LooksOf(const Entity& hero) {
    const CharacterCardTO* owned = hero.Gear->Card();
    const CharacterCardTemplate* card = owned ? owned->template_() : nullptr;
    if (card) return CharacterSkinGenerator::CreateRequest::Create(*card);
    return {.heroTemplate = &hero.Template, .gears = hero.Template.defaultGears()};
}

}  // namespace

void EntitySkinView::OnWake() {
    viewAnimator_ = &AddMissingComponent<EntitySkinViewAnimator>(Object());
}

void EntitySkinView::Inject(Container& scope) {
    scope.Get(world_, assets_, skinGenerator_);
    features_ = &scope.Get<GameFeatures>();
}

const CharacterAnimationTemplate& EntitySkinView::Settings() const {
    return OrDefault(world_->Setup.Gameplay.characterAnimation);
}

void EntitySkinView::Init(Entity& hero) {
    using Self = EntitySkinView;
    View()->AutoRemove = false;
    hasDied_ = false;
    EntityAbilities& abilities = *hero.Abilities;
    AutoSignalDetach::Get(*this)
        .Add(abilities.StartedPreProduceAbility, Bind<&Self::OnStartedPreProduceAbility>(this))
        .Add(abilities.ProducedAbility, Bind<&Self::OnProducedAbility>(this))
        .Add(abilities.PostReceiveDamage, Bind<&Self::OnPostReceiveDamage>(this))
        .Add(abilities.ReloadEvent, Bind<&Self::OnReload>(this))
        .Add(abilities.ActiveAimingWeaponChanged, Bind<&Self::OnActiveAimingWeaponChanged>(this))
        .Add(abilities.AbilityUsingChanged, Bind<&Self::OnAbilityUsingChanged>(this))
        .Add(abilities.AbilityOverheated, Bind<&Self::OnAbilityOverheated>(this))
        .Add(hero.HealthChanged, Bind<&Self::OnHealthChanged>(this))
        .Add(hero.Gear->GearChanged, Bind<&Self::OnGearChanged>(this))
        .Add(hero.Effects->Added, Bind<&Self::OnEffectAdded>(this))
        .Add(hero.Effects->Removed, Bind<&Self::OnEffectRemoved>(this))
        .Add(hero.Effects->PushPull, Bind<&Self::OnPushPull>(this));
    FollowEffects(hero);
    TurnAsFound(hero);
    skinGenerator_->CreateSkin(LooksOf(hero), loadedSkinSet_,
                               [self = Weak<EntitySkinView>(this)](SceneObject* model) {
                                   if (self) self->OnSkinLoaded(model);
                               });
}

// The effects that are followed are those that heroes have from the beginning.
void EntitySkinView::FollowEffects(const Entity& hero) {
    AutoSignalDetach& subscriptions = AutoSignalDetach::Get(*this);
    for (const Ref<EffectGroup>& group : hero.Effects->Groups()) {
        if (auto* jumping = group->Find<ParkourMovementEffect>()) {
            subscriptions.Add(jumping->Start, Bind<&EntitySkinView::OnJump>(this));
        }
        if (auto* counter = group->Find<ComboCounterEffect>()) {
            subscriptions.Add(counter->Changed, Bind<&EntitySkinView::OnComboCounter>(this));
            viewAnimator_->SetComboCounter(counter->GetCounter());
        }
        if (auto* combo = group->Find<WeaponAbilitySwitchComboEffect>()) {
            subscriptions.Add(combo->Changed, Bind<&EntitySkinView::OnComboStep>(this));
        }
    }
}

// A hero looks where he last went. One who has just come turns away from where the spawn point
// looks by a factor of chance, so that a team does not stand like soldiers.
void EntitySkinView::TurnAsFound(const Entity& hero) {
    constexpr bool kIsSpawningNow = false;
    constexpr float kWidest = 20;
    Transform& transform = Object().transform;
    const FVector way = hero.Positioning->PositionMovementDirection();
    if (way.HasMagnitude()) return transform.SetRotation(WorldViewUtils::ToRotationY(way));
    const CircleShape* point = world_->Layout->GetTeamSpawnPoint(hero.Team(), kIsSpawningNow);
    if (!point) return;
    const bool mayTurn = hero.CharacterTemplate->rotateVisuals;
    const float factor = mayTurn ? GetEngine().chance.Range(-kWidest, kWidest) : 1;
    glm::vec3 angles = ToEuler(transform.Rotation());
    angles.y = point->TriggerRotation.FloatValue() * factor;
    transform.SetRotation(FromEuler(angles));
}

void EntitySkinView::OnSkinLoaded(SceneObject* model) {
    if (!model || !GetEntity()) return;
    skin_ = model;
    SetParentLocal(*model, Object());
    View()->UpdateLayers();
    if (auto* animator = model->FindFirst<Animator>()) SetUp(*animator);
    look_.Show(*model, *GetEntity(), *assets_);
    OnCreated.Dispatch(*this);
}

void EntitySkinView::SetUp(Animator& animator) {
    const CharacterEntityTemplate& hero = *GetEntity()->CharacterTemplate;
    viewAnimator_->Verbose = features_->Instance.Debug_VerboseView;
    viewAnimator_->SetAnimator(animator);
    viewAnimator_->SetConfigSettings(
        {.supportsUpperbodyMovement = hero.supportsUpperbodyMovement,
         .canCancelFirePrimary = hero.canCancelFirePrimaryIntoMovement,
         .lockableAnimationStates = {hero.lockableAnimationStates.begin(),
                                     hero.lockableAnimationStates.end()},
         .heightLerpAmount = Settings().pushPullHeightLerp,
         .hasUltimateAimingAnimation = hero.hasUltimateAimingAnimation});
    if (!hero.ultimateAttackAnimationName.empty()) {
        viewAnimator_->AddVariableSpeedAnimation(hero.ultimateAttackAnimationName, "ultimateSpeed");
    }
    viewAnimator_->AddVariableSpeedAnimation("jump_large", "jumpSpeed");
    viewAnimator_->SetMoveTowardsForwards(Settings().moveTowardsForwardValue);
    for (const Ref<EffectGroup>& group : GetEntity()->Effects->Groups()) {
        if (!group->HasEnded()) viewAnimator_->HoldEffect(group->Effect);
    }
}

void EntitySkinView::CleanUp() {
    notes_.clear();
    motion_ = {};
    if (skin_) look_.Restore(*skin_.Get());
    skinGenerator_->ReturnSkinToPool(loadedSkinSet_);
}

void EntitySkinView::OnUpdate() {
    if (!GetEntity()) return;
    const Entity& hero = *GetEntity();
    for (const auto& action : std::exchange(notes_, {})) action();
    if (skin_) look_.Show(*skin_.Get(), hero, *assets_);
    if (hasDied_) return;
    if (View()->HasEnded()) {
        hasDied_ = true;
        const bool isSeen =
            hero.IsDead() && !hero.WasRemovedBeforeDeath && viewAnimator_->HasAnimator();
        if (!isSeen) return Object().Destroy();
        StartRoutine(DeathSequence(Object(), hero, *viewAnimator_));
        return;
    }
    motion_.Step(Object(), hero, *viewAnimator_, Settings());
    if (skin_) shake_.Step(*skin_.Get(), GetEngine(), Settings());
}

// --- What the match tells

void EntitySkinView::OnStartedPreProduceAbility(const AbilityTemplate& ability) {
    Note([this, &ability] { viewAnimator_->TriggerAbility(ability); });
}

void EntitySkinView::OnPostReceiveDamage(CastData& cast, CastDataTarget& target) {
    if (!cast.Output || !cast.Output->damage || target.ReceivedDamage <= 0) return;
    const int strength = cast.Output->damage->displayShakeMultiplier3dp;
    if (strength > 0) shake_.Start(static_cast<float>(strength) / 1000, GetEngine(), Settings());
}

void EntitySkinView::OnReload(const AbilityTemplate& ability) {
    Note([this, &ability] { viewAnimator_->TriggerReload(ability.reloadAnimationTrigger); });
}

void EntitySkinView::OnActiveAimingWeaponChanged(const AbilityTemplate*,
                                                 WeaponTypeAssignment previous,
                                                 WeaponTypeAssignment current) {
    using State = EntityAbilities::AimingUltimateWeaponState;
    const State state =
        GetEntity()->Abilities->GetAimingUltimateWeaponState(previous, current).first;
    if (state == State::None) return;
    Note([this, state] { viewAnimator_->SetWantsToAimUltimate(state == State::Start); });
}

void EntitySkinView::OnAbilityUsingChanged(const AbilityTemplate& ability, bool started) {
    const AbilityState* state = GetEntity()->Abilities->TryGetState(ability);
    const bool isJammed = state && state->IsNowJammed();
    Note([=, this, &ability] { viewAnimator_->AbilityUsingChanged(ability, started, isJammed); });
}

void EntitySkinView::OnAbilityOverheated(const AbilityTemplate& ability, bool started) {
    Note([=, this, &ability] { viewAnimator_->AbilityOverheated(ability, started); });
}

void EntitySkinView::OnHealthChanged(Entity& hero, FixedNumber previous) {
    const FixedNumber lost = previous - hero.Health();
    if (hero.IsDead() || lost <= 0 || !Settings().doHitAnimation) return;
    if ((lost / hero.MaxHealth()).FloatValue() <= Settings().hitAnimationThreshold) return;
    Note([this] { viewAnimator_->SetHit(); });
}

void EntitySkinView::OnGearChanged(const GearTemplate* current, const GearTemplate* previous) {
    Note([=, this] {
        skinGenerator_->ReturnGearToPool(loadedSkinSet_, previous);
        if (current) skinGenerator_->LoadAndAttachGear(loadedSkinSet_, *current);
    });
}

void EntitySkinView::OnEffectAdded(EffectGroup& group) {
    Note([this, &effect = group.Effect] { viewAnimator_->TriggerEffect(effect); });
}

void EntitySkinView::OnEffectRemoved(EffectGroup& group) {
    Note([this, &effect = group.Effect] { viewAnimator_->StopEffect(effect); });
}

void EntitySkinView::OnPushPull(EntityPushPullEffect& effect, bool start) {
    Note([this, group = Ref<EffectGroup>(effect.Parent), &effect, start] {
        if (start) {
            viewAnimator_->SetVariableSpeed(
                GetEntity()->CharacterTemplate->ultimateAttackAnimationName,
                effect.Duration().FloatValue());
        }
        viewAnimator_->TriggerPushPull(effect.settings, start);
        motion_.OnPushPull(effect, start);
    });
}

void EntitySkinView::OnComboCounter(int, int after) {
    Note([this, after] { viewAnimator_->SetComboCounter(after); });
}

void EntitySkinView::OnComboStep(WeaponAbilitySwitchComboEffect& effect, int step) {
    if (effect.settings.setComboCounter) OnComboCounter(0, step);
}

// The animation is the last whose distance the jump exceeds.
void EntitySkinView::OnJump(const ParkourMovementEffectTemplate& jump, FVector target,
                            FixedNumber speed) {
    const float distance = (target - GetEntity()->Position()).Magnitude().FloatValue();
    const float seconds = distance / std::abs(speed.FloatValue());
    for (size_t i = jump.animationThresholds.size(); i-- > 0;) {
        const ParkourMovementAnimationThreshold& threshold = *jump.animationThresholds[i];
        if (threshold.minDistance >= distance || threshold.animationTrigger.empty()) continue;
        Note([this, seconds, &trigger = threshold.animationTrigger] {
            viewAnimator_->SetAllVariableSpeed(seconds);
            viewAnimator_->TriggerJump(trigger);
        });
        return;
    }
}

}  // namespace grindle
