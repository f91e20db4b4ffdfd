/*
 * Keeps track of the pooled effects that hang on one view and posts the sounds that come from it.
 * Attach takes an effect from the pool and remembers a reference to it, through which it is later
 * stopped or handed back to the pool's own object. Inject and Init have to run before the rest, as
 * the other methods use the pool, the view and the entity without asking whether they are set.
 */
#include "worldview/views/effects_on_view.h"

#include <utility>

#include "app/pools/sceno_object_pooling.h"
#include "app/sound/voice_over_component.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/visuals.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/utils/lists.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/entities/entity.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

PooledReference ReferTo(const PooledParticle& effect) {
    return effect.Object().Get<PooledScenoObject>();
}

void StopEffect(const PooledReference& effect, bool atOnce) {
    PooledScenoObject* pooled = effect.Target();
    if (!pooled) return;
    auto* particle = pooled->Object().Get<PooledParticle>();
    // An effect that is switched off cannot end by itself.
    if (atOnce || !particle->Running()) {
        pooled->Release();
    } else {
        particle->Stop();
    }
}

void EffectsOnView::Inject(Container& scope) {
    scope_ = &scope;
    scope.Get(hooks_, pool_);
}

void EffectsOnView::Init(SceneObject& view, Entity& entity) {
    view_ = &view;
    entity_ = &entity;
}

bool EffectsOnView::IsForUser(const VfxGroup& group) const {
    const auto& filter = group.visibilityFilter;
    if (filter.empty()) return true;
    const Entity* user = hooks_->UserEntity();
    // An entity whose parent is the user's counts as Self too, and not as OtherFriendly.
    if (user && (user == entity_ || user == entity_->Parent())) {
        return Contains(filter, TargetingType::Self);
    }
    // A user with team 0 has no friends or enemies, so a filter of Enemy alone shows here, while
    // one of Self and Enemy does not.
    if (hooks_->UserTeam() == 0) return !Contains(filter, TargetingType::Self);
    const bool isFriend = entity_->Team() == hooks_->UserTeam();
    return Contains(filter, isFriend ? TargetingType::OtherFriendly : TargetingType::Enemy);
}

SceneObject* EffectsOnView::FindAttachPoint(const VfxGroup& group) const {
    return group.attachToBone.empty() ? view_ : view_->FindInChildren(group.attachToBone);
}

PooledParticle* EffectsOnView::Attach(const ScenoAsset* asset, SceneObject& parent) {
    const SceneObject* prototype = pool_->Load(asset);
    PooledParticle* effect = pool_->TryGetParticle(prototype, &parent);
    if (!effect) return nullptr;
    // The scale of the prototype is set relative to the parent, so the effect grows and shrinks
    // with the view.
    effect->Object().transform.SetLocalScale(prototype->transform.Local().scale);
    attached_.push_back(ReferTo(*effect));
    return effect;
}

void EffectsOnView::ForgetEnded() {
    // Keeps the list from growing with effects that are over. Until they are dropped, a null
    // Target makes the other methods pass over them.
    std::erase_if(attached_, [](const PooledReference& effect) { return !effect.Target(); });
}

void EffectsOnView::StopAll(bool atOnce) {
    for (const PooledReference& effect : attached_) StopEffect(effect, atOnce);
}

void EffectsOnView::LeaveBehind() {
    if (!pool_->Running()) return;  // the whole match ends, and the pool with it
    for (const PooledReference& reference : std::exchange(attached_, {})) {
        const PooledScenoObject* effect = reference.Target();
        if (!effect) continue;
        // Moved away before it is stopped, since an effect that runs out slowly must not go with
        // the view.
        effect->Object().SetParent(&pool_->Object());
        StopEffect(reference);
    }
}

void EffectsOnView::PostSounds(const VfxGroup& group) const {
    Post(group.sfx);
    PostVoiceEvent(group.vo);
}

void EffectsOnView::Post(const std::string& sound) const {
    if (!sound.empty()) view_->GetEngine()->audio.Post(sound, view_);
}

void EffectsOnView::PostVoiceEvent(const std::string& voiceEvent) const {
    // An empty event is sorted out first, so that it does not add a voice to the view.
    VoiceOverComponent* voice = voiceEvent.empty() ? nullptr : VoComponent();
    if (voice) voice->PostVoiceEvent(voiceEvent);
}

// A view gets its voice when it first speaks: only few ever do.
VoiceOverComponent* EffectsOnView::VoComponent() const {
    const CharacterEntityTemplate* hero = entity_->CharacterTemplate;
    if (!hero) return nullptr;
    auto& voice = AddMissingComponent<VoiceOverComponent>(*view_);
    // Set on each call, not just when the component is new, so that a view which now shows another
    // hero speaks with the right voice.
    voice.SwitchEventName = hero->voiceOverName;
    scope_->Inject(voice);
    return &voice;
}

}  // namespace grindle
