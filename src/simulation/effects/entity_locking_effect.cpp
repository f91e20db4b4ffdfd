/*
 * Holds an entity in place for as long as the effect runs. SetParent collects a lock token for
 * each thing to be blocked and notes where the entity faces and aims, Tick restores that facing
 * and watches for a fall, and End gives the tokens back.
 */
#include "simulation/effects/entity_locking_effect.h"

#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"

namespace grindle {

void EntityLockingEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    EntityCharacterInput* input = entity->ControlInput;
    EntityAbilities& abilities = *entity->Abilities;
    if (settings.lockAim && input) locks_.push_back(input->AimLock.Lock());
    if (settings.lockMovement) {
        // Stops movement by a speed factor of 0, whose token is released like the other locks.
        locks_.push_back(entity->Positioning->SpeedModifiers.Multiply(FixedNumber::Zero));
    }
    if (settings.lockAbilities) locks_.push_back(abilities.UseLock.Lock());
    if (settings.pauseAbilities) locks_.push_back(abilities.CooldownLock.Lock());
    initialFacing_ = entity->Facing();
    initialAimingWeapon_ = abilities.ActiveAimingWeapon();
    if (input) initialAim_ = input->UserInputAim();
}

void EntityLockingEffect::Tick() {
    // Facing is not locked by a token but written back at each tick.
    if (settings.lockFacing) HoldFacing();
    if (settings.lockMovement) FallIfStandingOverPit();
}

void EntityLockingEffect::HoldFacing() {
    entity->SetFacing(initialFacing_);
    entity->Abilities->SetActiveAimingWeapon(initialAimingWeapon_);
    if (entity->ControlInput) entity->ControlInput->SetUserAim(initialAim_, FixedNumber::Half);
}

void EntityLockingEffect::FallIfStandingOverPit() {
    const FVector position = entity->Position();
    // Any move sets the time back to 0. After the delay is reached, the fall is checked at each
    // tick until the entity moves.
    secsStandingStill_ =
        position == lastPosition_ ? secsStandingStill_ + World->TickDeltaTime() : FixedNumber::Zero;
    lastPosition_ = position;
    if (secsStandingStill_ >= WorldSetup::FallOffDelayTime) entity->Positioning->CheckFall();
}

void EntityLockingEffect::End() {
    for (LockToken& lock : locks_) lock.Release();
}

}  // namespace grindle
