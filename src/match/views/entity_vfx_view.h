#pragma once

#include <string>
#include <vector>

#include "match/views/entity_view_component.h"
#include "simulation/combat/cast_data.h"
#include "simulation/entities/entity_visual_hook.h"

namespace grindle {

class GameWorld;
class PooledParticle;
class ScenoObjectPooling;
class WorldScenoHooks;
class WorldView;
enum class WeaponTypeAssignment : int32_t;

// Shows what happens to an entity, as the game's data describes it: the effects on it, its casts,
// its ultimate, its coming and its end. Every entity that has a view has one of these.
class EntityVfxView : public AbstactEntityViewComponent {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

    // A call of the hero.
    void PostVoiceEvent(const std::string& voiceEvent);

  private:
    // Something that shows once, and the cast that it belongs to.
    struct Note {
        const VfxSet* set;
        Ref<CastData> cast;
    };
    // A set that shows until it is stopped.
    struct ShownSet {
        const VfxSet* set;
        std::vector<Weak<PooledParticle>> instances;
    };
    enum class UltimateState { None, Ready, Active };

    void Init(Entity& entity) override;
    void CleanUp() override;

    // Called in the middle of a frame of the match: they only take notes.
    void OnOneShotVfxFired(const EntityVisualHook::VfxFireEvent& event);
    void OnStartPreProduceAbility(const AbilityTemplate& ability);
    void OnReload(const AbilityTemplate& ability);
    void OnProducedAbility(CastData& cast);
    void OnAbilityUsingChanged(const AbilityTemplate& ability, bool started);
    void OnAbilityOverheated(const AbilityTemplate& ability, bool started);
    void OnActiveAimingWeaponChanged(const AbilityTemplate* ability, WeaponTypeAssignment previous,
                                     WeaponTypeAssignment current);
    void ToggleOwn(const VfxSet& set, bool on);

    void PlayNotes();
    void PlayOnce(const VfxSet& set, const CastData* cast);
    void PlayOnTargets(const CastData& cast);
    void UpdateSets();
    void Start(const VfxSet& set, bool withSound);
    void Stop(const ShownSet& shown);
    void UpdateUltimate();
    void UpdateScale();
    void GiveBackEffects();
    void End();

    Entity& entity() const { return *GetEntity(); }
    bool IsForUser(const VfxGroup& group) const;
    SceneObject& GetAttachPoint(const VfxGroup& group) const;
    PooledParticle* StartAttached(const ScenoAsset* asset, SceneObject& parent,
                                  float scale = 0) const;
    void Post(const std::string& sound) const;

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;

    std::vector<Note> notes_;
    std::vector<const VfxSet*> own_;  // sets of weapons that are on
    std::vector<ShownSet> shown_;
    bool knowsSets_ = false;  // so what comes now is new, and heard
    int userTeam_ = 0;
    UltimateState ultimate_ = UltimateState::None;
    Weak<PooledParticle> ultimateVfx_;
    float scale_ = 1;
    bool ended_ = false;
};

}  // namespace grindle
