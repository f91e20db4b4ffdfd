#pragma once

#include <glm/gtc/quaternion.hpp>
#include <optional>

#include "simulation/entities/entity.h"

namespace grindle {

class EffectGroup;
class EntityPushPullEffect;
class EntitySkinViewAnimator;
class SceneObject;
struct CharacterAnimationTemplate;

// Where the view of a hero stands and is turned: to where he aims, to what he casts at, or else
// where he walks. Legs that can follow the way while the chest aims do so, backwards if need be.
class HeroMotion {
  public:
    // Some abilities let the hero look at what they hit, as long as his animation holds the body.
    void OnProducedAbility(const CastData& cast, const Entity& hero);
    // The arc of a push or a leap lifts him. Who flies high already goes on with that one.
    void OnPushPull(const EntityPushPullEffect& effect, bool start);
    void Step(SceneObject& view, const Entity& hero, EntitySkinViewAnimator& animator,
              const CharacterAnimationTemplate& settings);

  private:
    struct Moment;
    struct Stance {
        glm::quat body;
        glm::quat chest;
        bool walksBackwards = false;
    };

    float Height() const;
    std::optional<FVector> GetLockedLookWay(const Entity& hero) const;
    glm::quat CalculateBodyRotation(const Moment& now) const;
    static Stance Aim(const Moment& now, FVector aim);

    Ref<Entity> lockedLookTarget_;
    std::optional<FVector> lockedLookPos_;
    Ref<EffectGroup> leap_;
};

}  // namespace grindle
