/*
 * Keeps a hero's aim, movement and weapon input until it is used or sent. An aim is valid for a
 * limited time on the predicted clock. Stick directions become target positions that
 * QueueMoveDirection stores and PopQueuedTargetPosToSend hands out. Weapon use is throttled by
 * frame number, which relies on SentWeaponUse being called after each use that is sent.
 */
#include "simulation/entities/entity_character_input.h"

#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/io/world_prediction.h"

namespace grindle {

void EntityCharacterInput::SetUserAim(FVector direction, FixedNumber seconds) {
    userInputAim_ = direction;
    userInputAimExpireTime_ = World->Prediction->TotalPredictedTime() + seconds;
}

bool EntityCharacterInput::IsWithinAimSetTime() const {
    return World->Prediction->TotalPredictedTime() <= userInputAimExpireTime_;
}

FVector EntityCharacterInput::UserInputAim() const {
    return IsWithinAimSetTime() ? userInputAim_ : FVector();
}

FVector EntityCharacterInput::GetTargetPositionForQueuedDirection(FVector direction,
                                                                  bool checkForFalls) const {
    // A zero vector is the sign to stop, not a place to go to.
    if (!direction.HasMagnitude()) return FVector();
    // This is 0.6 seconds. At base speed 5 and a direction of length 1, the target lies 3 units
    // ahead.
    constexpr FixedNumber kFutureSeconds = FixedNumber::FromTwoDecimal(60);
    const EntityPosition& positioning = *entity->Positioning;
    const FVector target = positioning.ViewPredictedPosition +
                           direction * positioning.SpeedModifiers.BaseValue() * kFutureSeconds;
    return checkForFalls ? positioning.GetSafeMovePositionTowards(target) : target;
}

FVector EntityCharacterInput::QueueMoveDirection(FVector direction, bool checkForFalls) {
    const bool moving = direction.HasMagnitude();
    // The first call after the stick is let go still gets in and queues the stop. Further idle
    // calls queue nothing.
    if (moving || wasMoving_) {
        lastTargetPos_ = GetTargetPositionForQueuedDirection(direction, checkForFalls);
        queuedTargetPos_ = lastTargetPos_;
    } else if (!lastTargetPos_) {
        // Before any movement, the entity's current target serves as the answer.
        lastTargetPos_ = entity->TargetPosition();
    }
    wasMoving_ = moving;
    return *lastTargetPos_;
}

std::optional<FVector> EntityCharacterInput::PopQueuedTargetPosToSend() {
    // Empties the queue, so each target is handed out once.
    return std::exchange(queuedTargetPos_, std::nullopt);
}

WeaponTypeAssignment EntityCharacterInput::ActiveAimingWeaponWithUltimateSwap() const {
    return entity->UltimateCharge ? entity->UltimateCharge->TryGetSwappedWeapon(ActiveAimingWeapon)
                                  : ActiveAimingWeapon;
}

const AbilityTemplate* EntityCharacterInput::ActiveAimingAbilityWithUltimateSwap() const {
    return entity->Abilities->GetCurrentWeaponAbility(ActiveAimingWeapon);
}

bool EntityCharacterInput::CanStartWeapon(WeaponTypeAssignment weapon) const {
    return World->Frame() >= weaponUseUnlockFrame_ && entity->Abilities->CanUseWeapon(weapon);
}

void EntityCharacterInput::SentWeaponUse() {
    // After a use sent in frame 10, CanStartWeapon refuses until frame 13.
    weaponUseUnlockFrame_ = World->Frame() + FramesBetweenWeaponUse;
}

}  // namespace grindle
