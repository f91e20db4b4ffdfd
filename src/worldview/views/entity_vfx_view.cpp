/*
 * Turns signals of the simulation into effects and sounds on the view of an entity. What shows
 * once is stored as a note and played at the next update, while effects that last are switched on
 * and off in lasting_, which shares effects_ with this class. Each update first plays the notes,
 * then adjusts what lasts, the ultimate and the scale to the present state, and deals with the end
 * of the view last. CleanUp makes up for an end that no update has seen and resets the state, so
 * that the view can serve another entity.
 */
#include "worldview/views/entity_vfx_view.h"

#include "app/features/game_features.h"
#include "app/pools/sceno_object_pooling.h"
#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/visuals.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "scenekit/signals/auto_signal_detach.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_position.h"
#include "worldview/views/ability_vfx.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

// The way of a cast; zero without one.
FVector WayOf(const CastData* cast) {
    if (!cast) return {};
    const FVector way = cast->TargetPosition - cast->Producer->Position();
    // A target at (5, 6) seen from (2, 2) gives (3, 4), normalized to (0.6, 0.8). A cast on the
    // producer's own spot has no direction, so his facing is used.
    return way.HasMagnitude() ? way.Normalized() : cast->Producer->Facing();
}

}  // namespace

void EntityVfxView::Inject(Container& scope) {
    scope.Get(world_, worldView_, hooks_, pool_, features_);
    effects_.Inject(scope);
}

void EntityVfxView::Init(Entity& entity) {
    effects_.Init(Object(), entity);
    lasting_.Init(*View());
    showsEffects_ = features_->Instance.GFX_VfxEnabled;
    // effects_ is set up before this return, because PostVoiceEvent can be called from outside
    // even when effects are switched off.
    if (!showsEffects_) return;
    userTeam_ = hooks_->UserTeam();
    EntityAbilities& abilities = *entity.Abilities;
    AutoSignalDetach::Get(*this)
        .Add(entity.Visual->OneShotVfxFired, Bind<&EntityVfxView::OnOneShotVfxFired>(this))
        .Add(abilities.StartedPreProduceAbility,
             Bind<&EntityVfxView::OnStartPreProduceAbility>(this))
        .Add(abilities.ReloadEvent, Bind<&EntityVfxView::OnReload>(this))
        .Add(abilities.ProducedAbility, Bind<&EntityVfxView::OnProducedAbility>(this))
        .Add(abilities.AbilityUsingChanged, Bind<&EntityVfxView::OnAbilityUsingChanged>(this))
        .Add(abilities.AbilityOverheated, Bind<&EntityVfxView::OnAbilityOverheated>(this))
        .Add(abilities.ActiveAimingWeaponChanged,
             Bind<&EntityVfxView::OnActiveAimingWeaponChanged>(this));

    if (entity.UltimateCharge) {
        AutoSignalDetach::Get(*this).Add(entity.UltimateCharge->Activated,
                                         Bind<&EntityVfxView::OnUltimateActivated>(this));
    }

    scale_ = entity.Effects->VisualScale.Value().FloatValue();
    // The first scale is set at once; later changes go through a tween in UpdateScale.
    if (scale_ != 1) Object().transform.SetLocalScale(glm::vec3(scale_));

    const FixedNumber age = world_->Time() - entity.TimeAddedToWorld;
    // The spawn effect is for entities that have just arrived. At 0.05 s per frame, one that is
    // 0.1 s old still gets it, while a view made later for an older entity does not.
    if (age <= world_->SecondsPerFrame() * 2) {
        notes_.push_back({&entity.TemplateClass().vfxSpawned, nullptr});
    }
}

void EntityVfxView::CleanUp() {
    // ended_ tells whether OnUpdate has already played the end, so that it does not play twice.
    if (showsEffects_ && !ended_ && View()->HasEnded()) {
        PlayNotes();  // what it did last, such as a shot that bursts
        End();
    }
    // Comes after End, which may have hung a death effect on the view that has to outlive it.
    effects_.LeaveBehind();
    GetEngine().audio.StopLoops(Object());
    notes_.clear();
    lasting_.Clear();
    wasSeen_ = false;
    ultimate_.reset();
    hasActivatedUltimate_ = false;
    // A tween still running would go on writing the scale after it is set back to 1.
    if (scaling_) scaling_->Kill();
    if (std::exchange(scale_, 1) != 1) Object().transform.SetLocalScale(glm::vec3(1));
    ended_ = false;
}

// --- Notes

void EntityVfxView::OnOneShotVfxFired(const EntityVisualHook::VfxFireEvent& event) {
    // The way is worked out now, as the producer may have moved or turned by the time the note is
    // played.
    notes_.push_back({event.VfxGroups, event.Cast, WayOf(event.Cast)});
}
void EntityVfxView::OnStartPreProduceAbility(const AbilityTemplate& ability) {
    notes_.push_back({&ability.preCastVfxs, nullptr});
}
void EntityVfxView::OnReload(const AbilityTemplate& ability) {
    notes_.push_back({&ability.reloadVfxs, nullptr});
}

// A cast that hits more may show more.
void EntityVfxView::OnProducedAbility(CastData& cast) {
    const VfxSet* set = nullptr;
    const auto targets = static_cast<int>(cast.Targets.size());
    if (cast.Ability) {
        // The last entry that fits wins, so this relies on minTarget rising through the list. With
        // entries for 1 and 3, two targets take the first and three the second. If none fits, set
        // stays null and the note shows just its hits.
        for (const auto& entry : cast.Ability->vfxsByCount) {
            if (targets >= entry->minTarget) set = &entry->vfxs;
        }
    }
    notes_.push_back({set, cast, WayOf(&cast), true});
}

void EntityVfxView::OnAbilityUsingChanged(const AbilityTemplate& ability, bool started) {
    lasting_.Toggle(ability.weaponUsingVfxs, started);
}
void EntityVfxView::OnAbilityOverheated(const AbilityTemplate& ability, bool started) {
    lasting_.Toggle(ability.overheatingVfxs, started);
}
void EntityVfxView::OnActiveAimingWeaponChanged(const AbilityTemplate*,
                                                WeaponTypeAssignment previous,
                                                WeaponTypeAssignment current) {
    using State = EntityAbilities::AimingUltimateWeaponState;
    const auto [state, ability] =
        entity().Abilities->GetAimingUltimateWeaponState(previous, current);
    if (!ability) return;  // others may aim a slot that he has nothing for
    if (state != State::None) lasting_.Toggle(ability->aimingWeaponVfxs, state == State::Start);
}

// --- The picture

void EntityVfxView::OnUpdate() {
    if (!GetEntity() || !showsEffects_) return;
    effects_.ForgetEnded();
    PlayNotes();
    UpdateSets();
    UpdateUltimate();
    UpdateScale();
    // End runs on the first update that finds the view ended. The notes were played before it, so
    // their attached effects are left behind with the others.
    const bool hasEnded = View()->HasEnded();
    if (hasEnded && !ended_) End();
    ended_ = hasEnded;
}

void EntityVfxView::PlayNotes() {
    // The list is taken out first, so a note added while this runs goes into a fresh one and does
    // not disturb the loop.
    for (const Note& note : std::exchange(notes_, {})) {
        if (note.set) PlayOnce(note);
        // Only OnProducedAbility sets showsHits, and it always gives a cast, so the pointer can be
        // followed here.
        if (note.showsHits && note.cast->Output) PlayOnTargets(note);
    }
}

void EntityVfxView::PlayOnce(const Note& note) {
    const CastData* cast = note.cast;
    for (const auto& group : *note.set) {
        if (!effects_.IsForUser(*group)) continue;
        effects_.PostSounds(*group);
        PooledParticle* effect = nullptr;
        if (group->detachFromParentEntity) {
            // A detached effect stands where the cast was aimed, or at the entity without one. It
            // is not entered in effects_, so StopAll and LeaveBehind do not reach it.
            const FVector place = cast ? cast->TargetPosition : entity().Position();
            effect = pool_->TryGetEffect(group->vfx(), WorldViewUtils::ToVector3XZ(place),
                                         glm::quat(1, 0, 0, 0));
        } else {
            SceneObject* point = effects_.FindAttachPoint(*group);
            // When the model has no such bone, the effect hangs on the view itself.
            effect = effects_.Attach(group->vfx(), point ? *point : Object());
        }
        if (!effect) continue;
        if (cast) {
            InitAbilityVfx(effect->Object(), *cast, note.way, *View(), nullptr);
        } else {
            InitAbilityVfx(effect->Object(), *View());
        }
    }
}

void EntityVfxView::PlayOnTargets(const Note& note) {
    const CastData& cast = *note.cast;
    const AbilityOutput& output = *cast.Output;
    if (!output.vfxOnTarget() && output.sfxOnTarget.empty()) return;
    const glm::vec3 producer = WorldViewUtils::ToVector3XZ(cast.Producer->Position());
    for (const CastDataTarget& target : cast.Targets) {
        EntityView* view = worldView_->Get(target.Target);
        // A target without a view gets neither sound nor effect.
        if (!view) continue;
        if (!output.sfxOnTarget.empty()) {
            GetEngine().audio.Post(output.sfxOnTarget, &view->Object());
        }
        const Transform& place = view->Object().transform;
        // glm takes w first, so this is no rotation at all; it stays for every type not named
        // below.
        glm::quat rotation(1, 0, 0, 0);
        switch (output.vfxOnTargetRotation) {
            case VfxOnTargetRotationType::TargetViewRotation:
                rotation = place.Rotation();
                break;
            case VfxOnTargetRotationType::TowardsProducerFromTarget:
                rotation = WorldViewUtils::LookAlong(producer - place.Position());
                break;
            case VfxOnTargetRotationType::AwayFromProducerFromTarget:
                rotation = WorldViewUtils::LookAlong(place.Position() - producer);
                break;
            default:
                break;
        }
        // The effect is put at the place of the target and not attached, so it does not move along
        // with it.
        if (auto* effect = pool_->TryGetEffect(output.vfxOnTarget(), place.Position(), rotation)) {
            InitAbilityVfx(effect->Object(), cast, note.way, *View(), view);
        }
    }
}

// Effects on an enemy who has just become invisible do not show for the user.
void EntityVfxView::UpdateSets() {
    const int userTeam = hooks_->UserTeam();
    const bool hasNewTeam = std::exchange(userTeam_, userTeam) != userTeam;
    const bool isSeen = IsSeen();
    if (wasSeen_ && (hasNewTeam || !isSeen)) {
        lasting_.StopAll();
        // A new user team changes what the filters let through, so the old effects go at once;
        // when the entity is just lost from sight, they may run out.
        effects_.StopAll(hasNewTeam);
        // With no state remembered, UpdateUltimate takes the next one as a first look and puts up
        // its effect anew.
        ultimate_.reset();
    }
    wasSeen_ = isSeen;
    if (isSeen) lasting_.Update();
}

bool EntityVfxView::IsSeen() const {
    return !View()->HasEnded() && entity().UserCanSeeEntity();
}

void EntityVfxView::UpdateUltimate() {
    const EntityUltimateCharge* charge = entity().UltimateCharge;
    if (!charge) return;
    const EntityUltimateConfig& config = charge->Ultimate();
    const bool isUser = &entity() == hooks_->UserEntity();
    // The flag is cleared for every entity with a charge, though the sound is for the user's own
    // alone.
    if (std::exchange(hasActivatedUltimate_, false) && isUser) effects_.Post(config.activateSfx);

    auto state = UltimateState::None;
    if (IsSeen()) {
        if (charge->Active()) state = UltimateState::Active;
        // Asked last, so Ready wins when both hold.
        if (charge->CanActivate()) state = UltimateState::Ready;
    }
    const std::optional<UltimateState> before = std::exchange(ultimate_, state);
    // An empty before differs from every state, None included, so the first look always gets past
    // this line.
    if (before == state) return;
    StopEffect(std::exchange(ultimateVfx_, {}), true);
    if (state == UltimateState::None) return;
    const bool isReady = state == UltimateState::Ready;
    PooledParticle* effect =
        effects_.Attach(isReady ? config.readyVfx() : config.activateVfx(), Object());
    if (effect) {
        // The effect has to stay until the state changes, when StopEffect above takes it away.
        effect->AutoRelease = false;
        InitAbilityVfx(effect->Object(), *View());
        ultimateVfx_ = ReferTo(*effect);
    }
    // Nothing is announced at a first look, so an ultimate that was ready before the view was seen
    // stays silent.
    if (!isReady || !isUser || !before) return;
    effects_.Post(config.readySfx);
    effects_.PostVoiceEvent(config.readyVO);
}

void EntityVfxView::UpdateScale() {
    constexpr double kSeconds = 0.3;
    const float scale = entity().Effects->VisualScale.Value().FloatValue();
    // The new scale is stored at once, so one change starts one tween and not another on each
    // update.
    if (std::exchange(scale_, scale) == scale) return;
    if (scaling_) scaling_->Kill();
    scaling_ =
        GetEngine().tweens.Start(To(ScaleOf(Object()), glm::vec3(scale), {.seconds = kSeconds}));
}

void EntityVfxView::End() {
    // Comes first, so that a death effect attached below is not stopped along with the rest.
    effects_.LeaveBehind();
    // An entity that leaves without dying gets no death sound or effect.
    if (!entity().IsDead() || entity().WasRemovedBeforeDeath) return;
    const EntityClassTemplate& kind = entity().TemplateClass();
    const EntityClassVfxTemplate* looks = entity().TemplateClassVfx();
    const bool hasFallen = entity().Positioning->HadFallenOffLevel();
    effects_.Post(hasFallen ? kind.sfxFallDeath : kind.sfxDeath);
    effects_.PostVoiceEvent(hasFallen ? kind.voFallDeath_id : kind.voDeath_id);
    if (!looks) return;
    const ScenoAsset* effect = hasFallen ? looks->vfxFallDeath() : looks->vfxDeath();
    // Attached, the effect moves with the view until CleanUp leaves it behind; otherwise it stands
    // alone where the entity ended.
    if (looks->vfxDeathAsViewParent) {
        effects_.Attach(effect, Object());
    } else {
        pool_->TryGetEffect(effect, Object().transform.Position(), glm::quat(1, 0, 0, 0));
    }
}

}  // namespace grindle
