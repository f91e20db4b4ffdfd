#pragma once

#include <optional>

#include "config/gameplay/enums.h"
#include "foundation/locks/locker.h"
#include "foundation/math/fvector.h"
#include "simulation/entities/entity_component.h"

namespace grindle {

struct AbilityTemplate;

// A hero's controls, between the player's hands and the messages that steer the hero.
class EntityCharacterInput : public AbstractEntityComponent {
  public:
    const char* Name() const override { return "EntityCharacterInput"; }

    // The simulation looks at the aim's lock and direction only.
    Locker AimLock;
    FVector UserInputAim() const;  // zero once its time is over
    void SetUserAim(FVector direction, FixedNumber seconds);

    // The rest of this class serves the user's own controls.
    // Where a stick direction leads, kept until the next message is sent. Letting go of the stick
    // leaves one zero: stop.
    FVector QueueMoveDirection(FVector direction, bool checkForFalls);
    std::optional<FVector> PopQueuedTargetPosToSend();
    FixedNumber AimingDistance;
    WeaponTypeAssignment ActiveAimingWeapon = WeaponTypeAssignment::None;
    WeaponTypeAssignment ActiveAimingWeaponWithUltimateSwap() const;
    const AbilityTemplate* ActiveAimingAbilityWithUltimateSwap() const;
    bool CanStartWeapon(WeaponTypeAssignment weapon) const;
    void SentWeaponUse();

  private:
    static constexpr int FramesBetweenWeaponUse = 3;
    bool IsWithinAimSetTime() const;
    FVector GetTargetPositionForQueuedDirection(FVector direction, bool checkForFalls) const;

    std::optional<FVector> queuedTargetPos_;
    std::optional<FVector> lastTargetPos_;
    bool wasMoving_ = false;
    FVector userInputAim_;
    FixedNumber userInputAimExpireTime_;
    int weaponUseUnlockFrame_ = 0;
};

}  // namespace grindle
