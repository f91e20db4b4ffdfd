#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/tweens/tween.h"
#include "simulation/combat/cast_data.h"
#include "simulation/entities/entity_visual_hook.h"
#include "worldview/views/effects_on_view.h"
#include "worldview/views/entity_view_component.h"
#include "worldview/views/lasting_vfx.h"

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

    // Lets the hero call out.
    void PostVoiceEvent(const std::string& voiceEvent) const {
        effects_.PostVoiceEvent(voiceEvent);
    }
    VoiceOverComponent* VoComponent() const { return effects_.VoComponent(); }

  private:
    // Something that shows once, and the cast that it belongs to, with the way that this went.
    struct Note {
        const VfxSet* set;
        Ref<CastData> cast;
        FVector way;
        bool showsHits = false;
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
    void OnUltimateActivated(Entity&, bool active) { hasActivatedUltimate_ |= active; }

    void PlayNotes();
    void PlayOnce(const Note& note);
    void PlayOnTargets(const Note& note);

    void UpdateSets();
    void UpdateUltimate();
    void UpdateScale();
    void End();

    Entity& entity() const { return *GetEntity(); }
    bool IsSeen() const;

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    GameFeatures* features_ = nullptr;

    bool showsEffects_ = true;
    std::vector<Note> notes_;
    EffectsOnView effects_;
    LastingVfx lasting_{effects_};
    bool wasSeen_ = false;
    int userTeam_ = 0;
    std::optional<UltimateState> ultimate_;  // set once it was looked at
    PooledReference ultimateVfx_;
    bool hasActivatedUltimate_ = false;
    float scale_ = 1;
    TweenPtr scaling_;
    bool ended_ = false;
};

}  // namespace grindle
