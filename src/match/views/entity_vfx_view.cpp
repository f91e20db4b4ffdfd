/*
 * Turns what happens to an entity into pooled effects, sounds and voice lines. The signal handlers
 * only add to notes_, change own_ or raise a flag; OnUpdate then plays the notes once, brings the
 * lasting sets in line with what is active, and looks at the ultimate and the scale. What hangs on
 * the view goes through Attach into attached_, so that StopAll and GiveBackEffects can reach it
 * whoever started it. End runs when the entity ends, and CleanUp returns the effects and resets
 * the state for the next entity.
 */
#include "match/views/entity_vfx_view.h"

#include "app/features/game_features.h"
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

// Calls the parts of an effect that arrange themselves. True when it may show several times.
template <class... Args>
bool InitParts(const PooledParticle& effect, Args&&... args) {
    bool canStack = false;
    for (Component* component : effect.Object().Components()) {
        auto* part = dynamic_cast<IAbilityVfx*>(component);
        if (!part) continue;
        // One part that can stack is enough for the whole effect.
        canStack |= part->VfxsCanStack();
        // The arguments are passed by name and not forwarded, since several parts may get the same
        // ones and the first must not move them away.
        part->Init(args...);
    }
    return canStack;
}

// Effects may go back to the pool while they are still listed here, so the lists keep references,
// and whoever uses one checks Target() first.
PooledReference ReferTo(const PooledParticle& effect) {
    return effect.Object().Get<PooledScenoObject>();
}

void StopEffect(const PooledReference& reference, bool atOnce = false) {
    PooledScenoObject* pooled = reference.Target();
    if (!pooled) return;
    auto* effect = pooled->Object().Get<PooledParticle>();
    // What is switched off cannot end by itself.
    if (atOnce || !effect->Running()) {
        pooled->Release();
    } else {
        effect->Stop();
    }
}

}  // namespace

void EntityVfxView::Inject(Container& scope) {
    scope.Get(world_, worldView_, hooks_, pool_, features_);
}

void EntityVfxView::Init(Entity& entity) {
    showsEffects_ = features_->Instance.GFX_VfxEnabled;
    // Without effects nothing is subscribed and OnUpdate does nothing, but PostVoiceEvent still
    // works for other components that call it.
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

    // The first scale is set at once. UpdateScale compares with scale_, so it only animates later
    // changes.
    scale_ = entity.Effects->VisualScale.Value().FloatValue();
    if (scale_ != 1) Object().transform.SetLocalScale(glm::vec3(scale_));

    const FixedNumber age = world_->Time() - entity.TimeAddedToWorld;
    // Only an entity that has just come shows its spawn effect. With frames of 0.05 s, an age of
    // 0.05 s plays it and an age of 0.5 s does not, as when a view is made late.
    if (age <= world_->SecondsPerFrame() * 2) {
        notes_.push_back({&entity.TemplateClass().vfxSpawned, nullptr});
    }
}

void EntityVfxView::CleanUp() {
    // The entity may have ended since the last OnUpdate. Its death would otherwise be neither seen
    // nor heard; ended_ keeps it from playing twice.
    if (showsEffects_ && !ended_ && View()->HasEnded()) End();
    GiveBackEffects();
    notes_.clear();
    own_.clear();
    shown_.clear();
    waiting_.clear();
    knowsSets_ = false;
    ultimate_.reset();
    hasActivatedUltimate_ = false;
    // The tween has to go before the scale is reset, or it could write its own value over it.
    if (scaling_) scaling_->Kill();
    if (std::exchange(scale_, 1) != 1) Object().transform.SetLocalScale(glm::vec3(1));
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
        // The last entry that is reached wins, so the entries must be sorted by rising minTarget.
        // With entries for 1, 3 and 5 targets, a cast that hits 4 takes the one for 3.
        for (const auto& entry : cast.Ability->vfxsByCount) {
            if (targets >= entry->minTarget) set = &entry->vfxs;
        }
    }
    // The set may be null here. The note is still needed, because its hits are shown apart from
    // the set.
    notes_.push_back({set, cast, true});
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
    // The ability is only read when there is a start or a stop.
    if (state != State::None) ToggleOwn(ability->aimingWeaponVfxs, state == State::Start);
}

void EntityVfxView::ToggleOwn(const VfxSet& set, bool on) {
    if (on) {
        // The same set may be in the list more than once. Each stop takes out one entry, so it
        // shows until the last start is undone, and a stop without a start changes nothing.
        own_.push_back(&set);
    } else if (const auto found = std::find(own_.begin(), own_.end(), &set); found != own_.end()) {
        own_.erase(found);
    }
}

// --- The picture

void EntityVfxView::OnUpdate() {
    if (!GetEntity() || !showsEffects_) return;
    // Effects that ended by themselves are dropped first, or the list would grow with each one
    // played.
    std::erase_if(attached_, [](const PooledReference& effect) { return !effect.Target(); });
    PlayNotes();
    UpdateSets();
    AttachWaiting();
    UpdateUltimate();
    UpdateScale();
    const bool hasEnded = View()->HasEnded();
    // Runs on the change from living to ended. A revived entity sets ended_ back to false, so its
    // next death plays again.
    if (hasEnded && !ended_) End();
    ended_ = hasEnded;
}

void EntityVfxView::PlayNotes() {
    // The list is emptied before anything plays, so a note added meanwhile waits for the next
    // picture and does not disturb the loop.
    for (const Note& note : std::exchange(notes_, {})) {
        if (note.set) PlayOnce(*note.set, note.cast);
        // Only OnProducedAbility sets showsHits, and it always passes a cast, so the cast is not
        // null here.
        if (note.showsHits && note.cast->Output) PlayOnTargets(*note.cast);
    }
}

void EntityVfxView::PlayOnce(const VfxSet& set, const CastData* cast) {
    for (const auto& group : set) {
        if (!IsForUser(*group)) continue;
        // Sounds come before the effect, so a group is heard even when the pool has no effect for
        // it.
        PostSounds(*group);
        PooledParticle* effect = nullptr;
        if (group->detachFromParentEntity) {
            // A detached effect stands where the cast was aimed, or at the entity itself when
            // there is no cast.
            const FVector place = cast ? cast->TargetPosition : entity().Position();
            effect = pool_->TryGetEffect(group->vfx(), WorldViewUtils::ToVector3XZ(place),
                                         glm::quat(1, 0, 0, 0));
        } else {
            // Unlike a lasting set, a single effect does not wait for a missing bone: it hangs on
            // the view instead.
            SceneObject* point = FindAttachPoint(*group);
            effect = Attach(group->vfx(), point ? *point : Object());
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
    // Without an effect or a sound there is no need to look up the views of the targets.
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
        // With the producer at x 0 and the target at x 3, towards looks along -3 and away along
        // +3. Other types keep the rotation of the identity.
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

void EntityVfxView::UpdateSets() {
    const int userTeam = hooks_->UserTeam();
    const bool isSeen = !View()->HasEnded() && entity().UserCanSeeEntity();
    // Which groups the user may see depends on his team, so a change of team stops everything at
    // once and the sets start again below. An entity that goes out of sight lets its running
    // effects end by themselves.
    const bool hasNewTeam = std::exchange(userTeam_, userTeam) != userTeam;
    if (knowsSets_ && (hasNewTeam || !isSeen)) StopAll(hasNewTeam);
    if (!isSeen) return;
    // Only sets that nothing keeps active any more go here; Show deals with those whose count
    // changed.
    std::erase_if(shown_, [this](const ShownSet& shown) {
        if (CountOf(*shown.set) > 0) return false;
        Stop(shown);
        return true;
    });
    // A set that is listed several times comes to Show several times, but always with its full
    // count, so the repeats change nothing.
    for (const VfxSet* set : entity().Visual->ActiveVfxSets()) Show(*set, CountOf(*set));
    for (const VfxSet* set : own_) Show(*set, CountOf(*set));
    // Set after the sets are shown: those already active at first sight start silently, and those
    // that come later are heard.
    knowsSets_ = true;
}

// For the user nothing shows on an enemy who has just become invisible.
void EntityVfxView::StopAll(bool atOnce) {
    for (const ShownSet& shown : std::exchange(shown_, {})) Stop(shown);
    // attached_ also holds effects of single notes and of the ultimate, which shown_ does not
    // know.
    for (const PooledReference& effect : attached_) StopEffect(effect, atOnce);
    // UpdateUltimate then takes its next look as the first one, and shows the state again without
    // the sound of becoming ready.
    ultimate_.reset();
    knowsSets_ = false;
}

size_t EntityVfxView::CountOf(const VfxSet& set) const {
    const auto& active = entity().Visual->ActiveVfxSets();
    // A set active twice on the entity and once through a weapon counts 3.
    return static_cast<size_t>(std::count(active.begin(), active.end(), &set) +
                               std::count(own_.begin(), own_.end(), &set));
}

void EntityVfxView::Show(const VfxSet& set, size_t count) {
    auto shown = std::find_if(shown_.begin(), shown_.end(),
                              [&](const ShownSet& each) { return each.set == &set; });
    if (shown == shown_.end()) shown = shown_.insert(shown, {&set});
    if (count < shown->count && shown->canStack) {
        for (const PooledReference& effect : std::exchange(shown->effects, {})) StopEffect(effect);
    }
    for (size_t i = shown->count; i < count; ++i) {
        // From 0 to 3, a set that stacks starts three times and any other once. The first start
        // finds out which it is, so canStack is right from the second round on.
        if (i == 0 || shown->canStack) Start(*shown);
        if (!knowsSets_) continue;
        for (const auto& group : set) {
            if (IsForUser(*group)) PostSounds(*group);
        }
    }
    shown->count = count;
}

void EntityVfxView::Start(ShownSet& shown) {
    for (const auto& group : *shown.set) {
        if (!IsForUser(*group)) continue;
        SceneObject* point = FindAttachPoint(*group);
        PooledParticle* effect = Attach(group->vfx(), point ? *point : Object());
        if (!effect) continue;
        // The set decides when this ends, so the effect must not release itself.
        effect->AutoRelease = false;
        const float scale = group->scaleVFX ? entity().Template.vfxEffectScale : 0;
        if (scale > 0) {
            Transform& transform = effect->Object().transform;
            // Attach has just restored the scale of the prototype, so a scale of 0.5 with a factor
            // of 1.5 gives 0.75, however often the effect was used before. A factor of 0 or less
            // leaves it alone.
            transform.SetLocalScale(transform.Local().scale * scale);
        }
        shown.canStack |= InitParts(*effect, *View());
        shown.effects.push_back(ReferTo(*effect));
        if (point) continue;
        // Without its bone the effect hangs on the view for now, and stays switched off so that it
        // is not seen in the wrong place.
        effect->Object().SetActive(false);
        // The name of the bone is only a view of the string in the group, so the game's data must
        // outlive the waiting effect.
        waiting_.push_back({shown.effects.back(), group->attachToBone});
    }
}

void EntityVfxView::Stop(const ShownSet& shown) {
    for (const PooledReference& effect : shown.effects) StopEffect(effect);
    for (const auto& group : *shown.set) {
        if (group->sfx.empty() || !IsForUser(*group)) continue;
        // Only sfx gets a stop; the voice line of the group is left alone.
        GetEngine().audio.Post(
            {.event = group->sfx, .action = AudioAction::Stop, .parent = &Object()});
    }
}

void EntityVfxView::AttachWaiting() {
    std::erase_if(waiting_, [this](const WaitingEffect& waiting) {
        const PooledScenoObject* effect = waiting.effect.Target();
        SceneObject* bone = effect ? Object().FindInChildren(waiting.bone) : nullptr;
        // Without a bone, an effect that is gone leaves the list, while a living one stays and is
        // tried again at the next picture.
        if (!bone) return !effect;
        effect->Object().SetParent(bone, false);
        effect->Object().SetActive(true);
        return true;
    });
}

void EntityVfxView::UpdateUltimate() {
    const EntityUltimateCharge* charge = entity().UltimateCharge;
    if (!charge) return;
    const EntityUltimateConfig& config = charge->Ultimate();
    const bool isUser = &entity() == hooks_->UserEntity();
    // The flag is cleared for other heroes as well, though only the user hears his activation.
    if (std::exchange(hasActivatedUltimate_, false) && isUser) Post(config.activateSfx);

    auto state = UltimateState::None;
    if (!View()->HasEnded() && entity().UserCanSeeEntity()) {
        if (charge->Active()) state = UltimateState::Active;
        // Ready comes second, so it wins over active when both hold.
        if (charge->CanActivate()) state = UltimateState::Ready;
    }
    const std::optional<UltimateState> before = std::exchange(ultimate_, state);
    // An empty state differs from None too, so the first look always goes on.
    if (before == state) return;
    StopEffect(std::exchange(ultimateVfx_, {}), true);
    if (state == UltimateState::None) return;
    const bool isReady = state == UltimateState::Ready;
    PooledParticle* effect = Attach(isReady ? config.readyVfx() : config.activateVfx(), Object());
    if (effect) {
        effect->AutoRelease = false;
        InitParts(*effect, *View());
        ultimateVfx_ = ReferTo(*effect);
    }
    // The user is only told of a change that was seen to happen, not of an ultimate that was ready
    // at the first look.
    if (!isReady || !isUser || !before) return;
    Post(config.readySfx);
    PostVoiceEvent(config.readyVO);
}

void EntityVfxView::UpdateScale() {
    constexpr double kSeconds = 0.3;
    const float scale = entity().Effects->VisualScale.Value().FloatValue();
    // scale_ holds the target and not the present size, so a tween that is under way is not
    // started anew at each picture.
    if (std::exchange(scale_, scale) == scale) return;
    if (scaling_) scaling_->Kill();
    scaling_ =
        GetEngine().tweens.Start(To(ScaleOf(Object()), glm::vec3(scale), {.seconds = kSeconds}));
}

// What still shows on the entity goes out where it is: the view will soon be gone, or somebody
// else's.
void EntityVfxView::GiveBackEffects() {
    if (!pool_->Running()) return;  // the whole match ends
    for (const PooledReference& reference : std::exchange(attached_, {})) {
        const PooledScenoObject* effect = reference.Target();
        if (!effect) continue;
        // The parent changes before the stop, so an effect that takes time to end is no longer a
        // child of the view when that is destroyed.
        effect->Object().SetParent(&pool_->Object());
        StopEffect(reference);
    }
}

void EntityVfxView::End() {
    // Must come before the death effect, which may be attached to the view and would be stopped
    // along with the old ones.
    GiveBackEffects();
    // An entity that was removed without dying goes without a sound or a death effect.
    if (!entity().IsDead() || entity().WasRemovedBeforeDeath) return;
    const EntityClassTemplate& kind = entity().TemplateClass();
    const EntityClassVfxTemplate* looks = entity().TemplateClassVfx();
    const bool hasFallen = entity().Positioning->HadFallenOffLevel();
    Post(hasFallen ? kind.sfxFallDeath : kind.sfxDeath);
    PostVoiceEvent(hasFallen ? kind.voFallDeath_id : kind.voDeath_id);
    if (!looks) return;
    const ScenoAsset* effect = hasFallen ? looks->vfxFallDeath() : looks->vfxDeath();
    // As a child the effect follows the view; otherwise it stays where the entity ended.
    if (looks->vfxDeathAsViewParent) {
        Attach(effect, Object());
    } else {
        pool_->TryGetEffect(effect, Object().transform.Position(), glm::quat(1, 0, 0, 0));
    }
}

// --- Parts of it

bool EntityVfxView::IsForUser(const VfxGroup& group) const {
    const auto& filter = group.visibilityFilter;
    if (filter.empty()) return true;
    const Entity* user = hooks_->UserEntity();
    // What belongs to the user counts as himself. A filter of Self and OtherFriendly thus shows on
    // him, on his things and on his team, but not on enemies.
    if (user && (user == &entity() || user == entity().Parent())) {
        return Contains(filter, TargetingType::Self);
    }
    // With team 0 there is neither friend nor enemy to tell apart, so all groups show except those
    // that list Self.
    if (hooks_->UserTeam() == 0) return !Contains(filter, TargetingType::Self);
    const bool isFriend = entity().Team() == hooks_->UserTeam();
    return Contains(filter, isFriend ? TargetingType::OtherFriendly : TargetingType::Enemy);
}

// Null as long as the model with the bone is missing.
SceneObject* EntityVfxView::FindAttachPoint(const VfxGroup& group) const {
    return group.attachToBone.empty() ? &Object() : Object().FindInChildren(group.attachToBone);
}

PooledParticle* EntityVfxView::Attach(const ScenoAsset* asset, SceneObject& parent) {
    const SceneObject* prototype = pool_->Load(asset);
    PooledParticle* effect = pool_->TryGetParticle(prototype, &parent);
    if (!effect) return nullptr;
    // A pooled effect may still carry the scale of its last use, which Start would otherwise
    // multiply further.
    effect->Object().transform.SetLocalScale(prototype->transform.Local().scale);
    attached_.push_back(ReferTo(*effect));
    return effect;
}

void EntityVfxView::PostSounds(const VfxGroup& group) {
    Post(group.sfx);
    PostVoiceEvent(group.vo);
}

void EntityVfxView::Post(const std::string& sound) const {
    if (!sound.empty()) GetEngine().audio.Post(sound, &Object());
}

// Each hero has one voice, which says one line at a time.
void EntityVfxView::PostVoiceEvent(const std::string& voiceEvent) {
    const CharacterEntityTemplate* hero = entity().CharacterTemplate;
    if (!hero || hero->voiceOverName.empty() || voiceEvent.empty()) return;
    GetEngine().audio.PostSwitch(hero->voiceOverName, voiceEvent, &Object());
}

}  // namespace grindle
