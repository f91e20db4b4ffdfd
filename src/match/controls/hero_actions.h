#pragma once

#include <optional>
#include <vector>

#include "config/gameplay/enums.h"
#include "engine/objects/component.h"
#include "foundation/math/fvector.h"

namespace grindle {

class Entity;
class GameWorld;
class UserTriedWeaponOnCooldown;
class WorldScenoHooks;
struct AbilityTemplate;
struct GameFeatures;

// What the user can make the hero do, whatever the hands are on. Nothing here touches the match:
// walking and aiming travel with the next control message, and weapons in messages of their own.
// The hero is only seen to obey at once.
class HeroActions : public Component {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

    // The user's hero; null while there is none that can be steered. All below needs him.
    Entity* Hero() const;
    // Whether the hero is seen: behind a menu or a replay nobody steers him.
    bool IsSeen() const;

    // Zero stops the hero. One who runs on by himself has to look out for pits.
    void Move(FVector direction, bool checkForFalls = false);

    const AbilityTemplate* GetAbility(WeaponTypeAssignment weapon) const;
    bool Has(WeaponTypeAssignment weapon) const;
    FixedNumber RangeOf(WeaponTypeAssignment weapon) const;

    // Each finger on a button may hold an aim, and the mouse another. What others see and shots
    // follow is the latest; when it ends, the one before counts again.
    void StartAim(const Component& hand, WeaponTypeAssignment weapon);
    // An aim lasts a moment, so that a shot that follows goes there. Without a direction the hero
    // keeps the one that he has.
    void Aim(const Component& hand, FVector direction, FixedNumber distance);
    void EndAim(const Component& hand);
    // Where a use would go: to where the hero aims, or looks.
    FVector TargetOf(WeaponTypeAssignment weapon) const;
    FVector TargetOf(WeaponTypeAssignment weapon, FVector direction, FixedNumber distance) const;

    // What becomes of a use that comes too early.
    struct IfTooEarly {
        bool isTold = false;  // whether the player hears that the weapon is not ready
        float triesFor = 0;   // seconds; what is ready by then needs no telling
        bool waits = false;   // while his abilities are locked, it waits for its time
    };
    // Uses a weapon. False when it is not ready.
    bool TryUse(WeaponTypeAssignment weapon, const IfTooEarly& otherwise);
    bool Use(WeaponTypeAssignment weapon) { return Has(weapon) && Use(weapon, TargetOf(weapon)); }
    bool Use(WeaponTypeAssignment weapon, FVector target);
    // A use came too early, and may still happen.
    bool IsTrying(WeaponTypeAssignment weapon) const;
    // The weapon charges while it is held, and fires when it is let go.
    bool Charges(WeaponTypeAssignment weapon) const;
    bool StartHolding(WeaponTypeAssignment weapon);
    void StopHolding(WeaponTypeAssignment weapon);

  private:
    struct HeldAim {
        const Component* hand;
        WeaponTypeAssignment weapon;
        FixedNumber distance;
    };
    void TakeUpAim();

    struct EarlyUse {
        WeaponTypeAssignment weapon;
        double until;  // by the game's clock
    };
    struct QueuedUse {
        WeaponTypeAssignment weapon;
        FVector target;
        double time;
    };
    bool CanStart(WeaponTypeAssignment weapon) const;
    FixedNumber SecondsUntilReady(WeaponTypeAssignment weapon) const;
    void MakeUpForEarlyUses();
    void UseQueued(const QueuedUse& use);

    Routine ShowMoveLater(FVector target, float seconds);
    void ShowMove(FVector target);

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    GameFeatures* features_ = nullptr;
    UserTriedWeaponOnCooldown* refused_ = nullptr;
    std::vector<HeldAim> aims_;
    int aimingHero_ = 0;  // his uid; the next one takes up the aim of a hand that still holds
    std::vector<EarlyUse> early_;
    std::optional<QueuedUse> queued_;
    bool wasSeen_ = false;
};

}  // namespace grindle
