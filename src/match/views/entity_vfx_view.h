#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/tweens/tween.h"
#include "match/views/entity_view_component.h"
#include "scenekit/pools/pooled_reference.h"
#include "simulation/combat/cast_data.h"
#include "simulation/entities/entity_visual_hook.h"

namespace grindle {

class GameWorld;
class PooledParticle;
class ScenoObjectPooling;
class WorldScenoHooks;
class WorldView;
struct GameFeatures;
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
        bool showsHits = false;
    };
    // A set that shows until it is stopped as often as it was started.
    struct ShownSet {
        const VfxSet* set;
        size_t count = 0;
        bool canStack = false;  // shows once more each time it is started
        std::vector<PooledReference> effects;
    };
    struct WaitingEffect {
        PooledReference effect;
        std::string_view bone;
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
    void OnUltimateActivated(Entity&, bool active) { hasActivatedUltimate_ |= active; }

    void PlayNotes();
    void PlayOnce(const VfxSet& set, const CastData* cast);
    void PlayOnTargets(const CastData& cast);

    void UpdateSets();
    void StopAll(bool atOnce);
    size_t CountOf(const VfxSet& set) const;
    void Show(const VfxSet& set, size_t count);
    void Start(ShownSet& shown);
    void Stop(const ShownSet& shown);
    void AttachWaiting();

    void UpdateUltimate();
    void UpdateScale();
    void End();
    void GiveBackEffects();

    Entity& entity() const { return *GetEntity(); }
    bool IsForUser(const VfxGroup& group) const;
    SceneObject* FindAttachPoint(const VfxGroup& group) const;
    // On the view, as long as that lasts; null when there is no such effect.
    PooledParticle* Attach(const ScenoAsset* asset, SceneObject& parent);
    void PostSounds(const VfxGroup& group);
    void Post(const std::string& sound) const;

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    GameFeatures* features_ = nullptr;

    bool showsEffects_ = true;
    std::vector<Note> notes_;
    std::vector<PooledReference> attached_;  // everything that hangs on the view
    std::vector<const VfxSet*> own_;         // sets of weapons that are on
    std::vector<ShownSet> shown_;
    std::vector<WaitingEffect> waiting_;  // for a model with their bone
    bool knowsSets_ = false;              // so what comes now is new, and heard
    int userTeam_ = 0;
    std::optional<UltimateState> ultimate_;  // once it was looked at
    PooledReference ultimateVfx_;
    bool hasActivatedUltimate_ = false;
    float scale_ = 1;
    TweenPtr scaling_;
    bool ended_ = false;
};

}  // namespace grindle
