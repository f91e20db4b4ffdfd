#pragma once

#include <vector>

#include "config/gameplay/enums.h"
#include "engine/objects/component.h"
#include "foundation/math/fvector.h"

namespace grindle {

class Entity;
class GameWorld;
class WorldScenoHooks;
struct AbilityTemplate;
struct GameFeatures;

// What the user can make the hero do, whatever the hands are on. Nothing here touches the match:
// walking and aiming travel with the next control message, and weapons in messages of their own.
// The hero is only seen to obey at once.
class HeroActions : public Component {
  public:
    void Inject(Container& scope) override;

    // Null while the user has none that can be steered. Everything below needs it.
    Entity* Hero() const;

    // Zero stops the hero. One who runs on by himself has to look out for pits.
    void Move(FVector direction, bool checkForFalls = false);

    const AbilityTemplate* GetAbility(WeaponTypeAssignment weapon) const;
    bool Has(WeaponTypeAssignment weapon) const;
    FixedNumber RangeOf(WeaponTypeAssignment weapon) const;

    // Each finger on a button may hold an aim, and the mouse another. What others see and shots
    // follow is the latest; when it ends, the one before counts again.
    void StartAim(const Component& hand, WeaponTypeAssignment weapon);
    // Lasts a moment, so that a shot that follows goes there. Without a direction the hero keeps
    // the one that he has.
    void Aim(const Component& hand, FVector direction, FixedNumber distance);
    void EndAim(const Component& hand);
    // Where a use would go: to where the hero aims, or looks.
    FVector TargetOf(WeaponTypeAssignment weapon) const;
    FVector TargetOf(WeaponTypeAssignment weapon, FVector direction, FixedNumber distance) const;
    // False when the weapon is not ready.
    bool Use(WeaponTypeAssignment weapon) { return Has(weapon) && Use(weapon, TargetOf(weapon)); }
    bool Use(WeaponTypeAssignment weapon, FVector target);
    bool StartHolding(WeaponTypeAssignment weapon);
    void StopHolding(WeaponTypeAssignment weapon);

  private:
    struct HeldAim {
        const Component* hand;
        WeaponTypeAssignment weapon;
        FixedNumber distance;
    };
    void TakeUpAim();
    Routine ShowMoveLater(FVector target, float seconds);
    void ShowMove(FVector target);

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    GameFeatures* features_ = nullptr;
    std::vector<HeldAim> aims_;
    int aimingHero_ = 0;  // his uid; the next one takes up the aim of a hand that still holds
};

}  // namespace grindle
