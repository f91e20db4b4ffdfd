#pragma once

#include <functional>
#include <vector>

#include "gameui/heroes/character_skin_generator.h"
#include "worldview/views/entity_view_component.h"
#include "worldview/views/skin/hero_motion.h"
#include "worldview/views/skin/hit_shake.h"
#include "worldview/views/skin/skin_look.h"

namespace grindle {

class Animator;
class EffectGroup;
class EntityPushPullEffect;
class EntitySkinViewAnimator;
class GameWorld;
class WeaponAbilitySwitchComboEffect;
struct AbilityTemplate;
struct CastDataTarget;
struct CharacterAnimationTemplate;
struct GameFeatures;
struct ParkourMovementEffectTemplate;
enum class WeaponTypeAssignment : int32_t;

// Shows a hero: his model with what he wears, moved as he moves, and all that happens to him as the
// model can show it. It takes the view away itself, once his end was seen.
class EntitySkinView : public AbstactEntityViewComponent {
  public:
    // A new model has come, ready to be seen.
    Signal<EntitySkinView&> OnCreated;

    SceneObject* Skin() const { return skin_.Get(); }  // null until it is loaded
    bool HasOwnColour() const { return loadedSkinSet_.HasOwnColour; }
    SceneObject* CustomSkin() const { return look_.CustomSkin(); }

    void OnWake() override;
    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    void Init(Entity& hero) override;
    void CleanUp() override;
    void FollowEffects(const Entity& hero);
    void TurnAsFound(const Entity& hero);
    void OnSkinLoaded(SceneObject* model);
    void SetUp(Animator& animator);
    const CharacterAnimationTemplate& Settings() const;

    // Called in the middle of a frame of the match: they only take notes.
    void OnStartedPreProduceAbility(const AbilityTemplate& ability);
    void OnProducedAbility(CastData& cast) { motion_.OnProducedAbility(cast, *GetEntity()); }
    void OnPostReceiveDamage(CastData& cast, CastDataTarget& target);
    void OnReload(const AbilityTemplate& ability);
    void OnActiveAimingWeaponChanged(const AbilityTemplate* ability, WeaponTypeAssignment previous,
                                     WeaponTypeAssignment current);
    void OnAbilityUsingChanged(const AbilityTemplate& ability, bool started);
    void OnAbilityOverheated(const AbilityTemplate& ability, bool started);
    void OnHealthChanged(Entity& hero, FixedNumber previous);
    void OnGearChanged(const GearTemplate* current, const GearTemplate* previous);
    void OnEffectAdded(EffectGroup& group);
    void OnEffectRemoved(EffectGroup& group);
    void OnPushPull(EntityPushPullEffect& effect, bool start);
    void OnComboCounter(int before, int after);
    void OnComboStep(WeaponAbilitySwitchComboEffect& effect, int step);
    void OnJump(const ParkourMovementEffectTemplate& jump, FVector target, FixedNumber speed);
    void Note(std::function<void()> action) { notes_.push_back(std::move(action)); }

    GameWorld* world_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    CharacterSkinGenerator* skinGenerator_ = nullptr;
    const GameFeatures* features_ = nullptr;

    EntitySkinViewAnimator* viewAnimator_ = nullptr;
    LoadedSkinSet loadedSkinSet_;
    Weak<SceneObject> skin_;
    std::vector<std::function<void()>> notes_;
    HeroMotion motion_;
    HitShake shake_;
    SkinLook look_;
    bool hasDied_ = false;
};

}  // namespace grindle
