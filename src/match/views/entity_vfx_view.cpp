#include "match/views/entity_vfx_view.h"

#include "app/pools/sceno_object_pooling.h"
#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/visuals.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "foundation/utils/lists.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/runtime/world_view_utils.h"
#include "match/views/ability_vfx.h"
#include "match/views/world_view.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "scenekit/signals/auto_signal_detach.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_position.h"

namespace grindle {
namespace {

// Calls the parts of an effect that arrange themselves.
template <class... Args>
void InitParts(const PooledParticle& effect, Args&&... args) {
    for (Component* component : effect.Object().Components()) {
        if (auto* part = dynamic_cast<IAbilityVfx*>(component)) part->Init(args...);
    }
}

}  // namespace

void EntityVfxView::Inject(Container& scope) {
    scope.Get(world_, worldView_, hooks_, pool_);
}

void EntityVfxView::Init(Entity& entity) {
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

    const FixedNumber age = world_->Time() - entity.TimeAddedToWorld;
    if (age <= world_->SecondsPerFrame() * 2) {
        notes_.push_back({&entity.TemplateClass().vfxSpawned, nullptr});
    }
}

// What still shows on the entity goes out where it is: the view is wanted for another one.
void EntityVfxView::CleanUp() {
    if (!ended_) View()->HasEnded() ? End() : GiveBackEffects();
    notes_.clear();
    own_.clear();
    shown_.clear();
    knowsSets_ = false;
    ultimate_ = UltimateState::None;
    ultimateVfx_ = nullptr;
    scale_ = 1;
    ended_ = false;
}

// --- Notes

void EntityVfxView::OnOneShotVfxFired(const EntityVisualHook::VfxFireEvent& event) {
    notes_.push_back({event.VfxGroups, event.Cast});
}
void EntityVfxView::OnStartPreProduceAbility(const AbilityTemplate& ability) {
    notes_.push_back({&ability.preCastVfxs, nullptr});
}
void EntityVfxView::OnReload(const AbilityTemplate& ability) {
    notes_.push_back({&ability.reloadVfxs, nullptr});
}

// The more it hits, the more there may be to see.
void EntityVfxView::OnProducedAbility(CastData& cast) {
    const VfxSet* set = nullptr;
    const auto targets = static_cast<int>(cast.Targets.size());
    if (cast.Ability) {
        for (const auto& entry : cast.Ability->vfxsByCount) {
            if (targets >= entry->minTarget) set = &entry->vfxs;
        }
    }
    notes_.push_back({set, cast});
}

void EntityVfxView::OnAbilityUsingChanged(const AbilityTemplate& ability, bool started) {
    ToggleOwn(ability.weaponUsingVfxs, started);
}
void EntityVfxView::OnAbilityOverheated(const AbilityTemplate& ability, bool started) {
    ToggleOwn(ability.overheatingVfxs, started);
}
void EntityVfxView::OnActiveAimingWeaponChanged(const AbilityTemplate*,
                                                WeaponTypeAssignment previous,
                                                WeaponTypeAssignment current) {
    using State = EntityAbilities::AimingUltimateWeaponState;
    const auto [state, ability] =
        entity().Abilities->GetAimingUltimateWeaponState(previous, current);
    if (state != State::None) ToggleOwn(ability->aimingWeaponVfxs, state == State::Start);
}

void EntityVfxView::ToggleOwn(const VfxSet& set, bool on) {
    std::erase(own_, &set);
    if (on) own_.push_back(&set);
}

// --- The picture

void EntityVfxView::OnUpdate() {
    if (!GetEntity()) return;
    PlayNotes();
    UpdateSets();
    UpdateUltimate();
    UpdateScale();
    const bool hasEnded = View()->HasEnded();
    if (hasEnded && !ended_) End();
    ended_ = hasEnded;
}

void EntityVfxView::PlayNotes() {
    for (const Note& note : std::exchange(notes_, {})) {
        if (note.set) PlayOnce(*note.set, note.cast);
        if (note.cast && note.cast->Output) PlayOnTargets(*note.cast);
    }
}

void EntityVfxView::PlayOnce(const VfxSet& set, const CastData* cast) {
    for (const auto& group : set) {
        if (!IsForUser(*group)) continue;
        Post(group->sfx);
        PostVoiceEvent(group->vo);
        PooledParticle* effect = nullptr;
        if (group->detachFromParentEntity) {
            const FVector place = cast ? cast->TargetPosition : entity().Position();
            effect = pool_->TryGetEffect(group->vfx(), WorldViewUtils::ToVector3XZ(place),
                                         glm::quat(1, 0, 0, 0));
        } else {
            effect = pool_->TryGetEffect(group->vfx(), &GetAttachPoint(*group));
        }
        if (!effect) continue;
        if (cast) {
            InitParts(*effect, *cast, *View(), nullptr);
        } else {
            InitParts(*effect, *View());
        }
    }
}

void EntityVfxView::PlayOnTargets(const CastData& cast) {
    const AbilityOutput& output = *cast.Output;
    if (!output.vfxOnTarget() && output.sfxOnTarget.empty()) return;
    const glm::vec3 producer = WorldViewUtils::ToVector3XZ(cast.Producer->Position());
    for (const CastDataTarget& target : cast.Targets) {
        EntityView* view = worldView_->Get(target.Target);
        if (!view) continue;
        if (!output.sfxOnTarget.empty()) {
            GetEngine().audio.Post(output.sfxOnTarget, &view->Object());
        }
        const Transform& place = view->Object().transform;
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
        if (auto* effect = pool_->TryGetEffect(output.vfxOnTarget(), place.Position(), rotation)) {
            InitParts(*effect, cast, *View(), view);
        }
    }
}

// Each set once, however often it was started.
void EntityVfxView::UpdateSets() {
    const int userTeam = hooks_->UserTeam();
    if (std::exchange(userTeam_, userTeam) != userTeam) {
        for (const ShownSet& shown : std::exchange(shown_, {})) Stop(shown);
        knowsSets_ = false;
    }
    const bool isSeen = !View()->HasEnded() && entity().UserCanSeeEntity();
    const auto& active = entity().Visual->ActiveVfxSets();
    std::erase_if(shown_, [&](const ShownSet& shown) {
        if (isSeen && (Contains(active, shown.set) || Contains(own_, shown.set))) return false;
        Stop(shown);
        return true;
    });
    if (isSeen) {
        for (const VfxSet* set : active) Start(*set, knowsSets_);
        for (const VfxSet* set : own_) Start(*set, knowsSets_);
    }
    knowsSets_ = isSeen;
}

void EntityVfxView::Start(const VfxSet& set, bool withSound) {
    const auto isSet = [&](const ShownSet& shown) { return shown.set == &set; };
    if (std::any_of(shown_.begin(), shown_.end(), isSet)) return;
    ShownSet& shown = shown_.emplace_back(&set);
    for (const auto& group : set) {
        if (!IsForUser(*group)) continue;
        const float scale = group->scaleVFX ? entity().Template.vfxEffectScale : 0;
        shown.instances.push_back(StartAttached(group->vfx(), GetAttachPoint(*group), scale));
        if (!withSound) continue;
        Post(group->sfx);
        PostVoiceEvent(group->vo);
    }
}

void EntityVfxView::Stop(const ShownSet& shown) {
    for (const Weak<PooledParticle>& effect : shown.instances) {
        if (effect) effect->Stop();
    }
    for (const auto& group : *shown.set) {
        if (group->sfx.empty() || !IsForUser(*group)) continue;
        GetEngine().audio.Post(
            {.event = group->sfx, .action = AudioAction::Stop, .parent = &Object()});
    }
}

void EntityVfxView::UpdateUltimate() {
    const EntityUltimateCharge* charge = entity().UltimateCharge;
    if (!charge) return;
    auto state = UltimateState::None;
    if (!View()->HasEnded() && entity().UserCanSeeEntity()) {
        if (charge->Active()) state = UltimateState::Active;
        if (charge->CanActivate()) state = UltimateState::Ready;
    }
    if (std::exchange(ultimate_, state) == state) return;
    if (ultimateVfx_) ultimateVfx_->Destroy();
    ultimateVfx_ = nullptr;
    if (state == UltimateState::None) return;
    const EntityUltimateConfig& config = charge->Ultimate();
    const bool isActive = state == UltimateState::Active;
    ultimateVfx_ = StartAttached(isActive ? config.activateVfx() : config.readyVfx(), Object());
    if (&entity() == hooks_->UserEntity()) Post(isActive ? config.activateSfx : config.readySfx);
}

void EntityVfxView::UpdateScale() {
    constexpr double kSeconds = 0.3;
    const float scale = entity().Effects->VisualScale.Value().FloatValue();
    if (std::exchange(scale_, scale) == scale) return;
    GetEngine().tweens.Start(To(ScaleOf(Object()), glm::vec3(scale), {.seconds = kSeconds}));
}

// What still shows on the entity goes out where it is: the view will soon be gone.
void EntityVfxView::GiveBackEffects() {
    if (!pool_->Running()) return;  // the whole match ends
    for (SceneObject* child : GetChildren(Object())) {
        auto* effect = child->Get<PooledParticle>();
        if (!effect) continue;
        child->SetParent(&pool_->Object());
        effect->Stop();
    }
}

void EntityVfxView::End() {
    GiveBackEffects();
    if (!entity().IsDead() || entity().WasRemovedBeforeDeath) return;
    const EntityClassTemplate& kind = entity().TemplateClass();
    const EntityClassVfxTemplate* looks = entity().TemplateClassVfx();
    const bool hasFallen = entity().Positioning->HadFallenOffLevel();
    Post(hasFallen ? kind.sfxFallDeath : kind.sfxDeath);
    PostVoiceEvent(hasFallen ? kind.voFallDeath_id : kind.voDeath_id);
    if (!looks) return;
    pool_->TryGetEffect(hasFallen ? looks->vfxFallDeath() : looks->vfxDeath(),
                        Object().transform.Position(), glm::quat(1, 0, 0, 0),
                        looks->vfxDeathAsViewParent ? &Object() : nullptr);
}

// --- Parts of it

bool EntityVfxView::IsForUser(const VfxGroup& group) const {
    const auto& filter = group.visibilityFilter;
    if (filter.empty()) return true;
    const Entity* user = hooks_->UserEntity();
    if (user && (user == &entity() || user == entity().Parent())) {
        return Contains(filter, TargetingType::Self);
    }
    if (hooks_->UserTeam() == 0) return !Contains(filter, TargetingType::Self);
    const bool isFriend = entity().Team() == hooks_->UserTeam();
    return Contains(filter, isFriend ? TargetingType::OtherFriendly : TargetingType::Enemy);
}

SceneObject& EntityVfxView::GetAttachPoint(const VfxGroup& group) const {
    if (group.attachToBone.empty()) return Object();
    SceneObject* bone = Object().FindInChildren(group.attachToBone);
    return bone ? *bone : Object();
}

// Shows until it is stopped. A scale of 0 is that of the prototype.
PooledParticle* EntityVfxView::StartAttached(const ScenoAsset* asset, SceneObject& parent,
                                             float scale) const {
    const SceneObject* prototype = pool_->Load(asset);
    PooledParticle* effect = pool_->TryGetParticle(prototype, &parent);
    if (!effect) return nullptr;
    effect->AutoRelease = false;
    effect->Object().transform.SetLocalScale(prototype->transform.Local().scale *
                                             (scale > 0 ? scale : 1));
    InitParts(*effect, *View());
    return effect;
}

void EntityVfxView::Post(const std::string& sound) const {
    if (!sound.empty()) GetEngine().audio.Post(sound, &Object());
}

void EntityVfxView::PostVoiceEvent(const std::string& voiceEvent) {
    if (entity().CharacterTemplate) Post(voiceEvent);
}

}  // namespace grindle
