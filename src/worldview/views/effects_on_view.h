#pragma once

#include <string>
#include <vector>

#include "scenekit/pools/pooled_reference.h"

namespace grindle {

class Container;
class Entity;
class PooledParticle;
class SceneObject;
struct ScenoAsset;
class ScenoObjectPooling;
class VoiceOverComponent;
class WorldScenoHooks;
struct VfxGroup;

PooledReference ReferTo(const PooledParticle& effect);

// Lets an effect run out, unless it has to be gone at once.
void StopEffect(const PooledReference& effect, bool atOnce = false);

// The effects that hang on the view of an entity, and the sounds that come from there.
class EffectsOnView {
  public:
    void Inject(Container& scope);
    void Init(SceneObject& view, Entity& entity);

    // Whether the data lets the user see this effect.
    bool IsForUser(const VfxGroup& group) const;
    // Where an effect hangs on the model; null as long as that has no such bone.
    SceneObject* FindAttachPoint(const VfxGroup& group) const;
    // Adds an effect that lasts no longer than the view; null when there is no such one.
    PooledParticle* Attach(const ScenoAsset* asset, SceneObject& parent);

    void ForgetEnded();
    void StopAll(bool atOnce);
    // Lets all effects run out where they are: the view will soon be gone, or somebody else's.
    void LeaveBehind();

    void PostSounds(const VfxGroup& group) const;
    void Post(const std::string& sound) const;
    // Each hero has one voice, which says one line at a time.
    void PostVoiceEvent(const std::string& voiceEvent) const;
    // The voice of the entity; null for whatever is no hero.
    VoiceOverComponent* VoComponent() const;

  private:
    Container* scope_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    SceneObject* view_ = nullptr;
    Entity* entity_ = nullptr;
    std::vector<PooledReference> attached_;
};

}  // namespace grindle
