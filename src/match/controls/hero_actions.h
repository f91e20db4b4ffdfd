#pragma once

#include "config/gameplay/enums.h"
#include "foundation/math/fvector.h"

namespace grindle {

class Entity;
class GameWorld;
struct AbilityTemplate;

// What the user can make the hero do, whatever the hands are on. Nothing here touches the match:
// walking and aiming travel with the next control message, and weapons in messages of their own.
// The hero is only seen to obey at once.
class HeroActions {
  public:
    explicit HeroActions(GameWorld& world) : world_(world) {}

    // Null while the user has none that can be steered. Everything below needs it.
    Entity* Hero() const;

    // Zero stops the hero.
    void Move(FVector direction);

    const AbilityTemplate* GetAbility(WeaponTypeAssignment weapon) const;
    bool Has(WeaponTypeAssignment weapon) const;
    FixedNumber RangeOf(WeaponTypeAssignment weapon) const;

    // Lasts a moment, so that a shot that follows goes there.
    void Aim(FVector direction, FixedNumber distance);
    // To where the hero aims, or looks. False when the weapon is not ready.
    bool Use(WeaponTypeAssignment weapon);
    bool StartHolding(WeaponTypeAssignment weapon);
    void StopHolding(WeaponTypeAssignment weapon);

  private:
    FVector Target(WeaponTypeAssignment weapon) const;

    GameWorld& world_;
    bool moving_ = false;
};

}  // namespace grindle
