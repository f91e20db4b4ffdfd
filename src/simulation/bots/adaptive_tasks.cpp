// What a bot does from frame to frame. A walk is stepped by the task that walks, so that the task
// can look up between two steps and goes on in the very frame in which the walk ends. A task that
// replaced itself runs on to its next wait and no further.
#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "simulation/bots/entity_adaptive_ai.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/core/world_tasks.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_objective_interest.h"
#include "simulation/entities/entity_position.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/pathfinding/world_path_finder.h"
#include "simulation/level/world_layout.h"

namespace grindle {

// --- Looking for something to do

Routine EntityAdaptiveAi::IdleTask() {
    // Going idle drops the trigger, the target and the impatience built up so far. The loop below
    // then repeats: walk to a goal, rest, look for an enemy to fight.
    StopUsingMainWeapon();
    lastShotOnTargetTime_ = World->Time();
    target_ = nullptr;
    while (!World->Rules->WithinActiveTime()) co_await FixedNumber::Half;
    if (!entity->Parent()) {
        co_await World->Random->Range(FixedNumber::FromTwoDecimal(20),
                                      FixedNumber::FromTwoDecimal(120));
    }
    while (true) {
        bool isTopPriority = false;
        for (Routine walk = WalkToNextGoal(isTopPriority); walk.Step();) {
            co_await std::move(walk.Waiting().wait);
        }
        // A walk may end by switching to another task. This one is then stopped and gets no
        // further than its next wait, so the target of the new task is not cleared below.
        if (isTopPriority) co_await FixedNumber::Half;
        co_await FixedNumber::One;
        target_ = nullptr;  // whom it only shot at on the way counts again as an enemy to fight
        if (TryFindAndSwitchTargetNearBy(false)) co_return;
        co_await NextFrame{};
    }
}

// The next goal: an urgent objective that is near, any urgent one, a power-up, or any objective.
Routine EntityAdaptiveAi::WalkToNextGoal(bool& isTopPriority) {
    // This is no coroutine itself: the goal is chosen during the call, so isTopPriority is set
    // before the walk's first step, and only the returned routine waits.
    WorldRandom& random = *World->Random;
    const auto& objectives = World->Layout->ObjectiveInterests;
    const IEntityObjectiveInterest* top = nullptr;
    FixedNumber topDistance;  // squared
    std::vector<const IEntityObjectiveInterest*> urgent;
    for (size_t i = objectives.size(); i-- > 0;) {
        const IEntityObjectiveInterest* objective = objectives[i];
        if (!objective->IsHighPriorityFor(*entity)) continue;
        urgent.push_back(objective);
        // Near means within five units of the zone's edge: a radius of 3 gives a reach of 8,
        // compared as 64 with the squared distance.
        const FixedNumber reach = objective->ZoneRadius() + 5;
        const FixedNumber distance = (entity->Position() - objective->Position()).SqrMagnitude();
        if (distance >= reach * reach || (top && distance >= topDistance)) continue;
        top = objective;
        topDistance = distance;
    }
    if (top) {
        isTopPriority = true;
        return WalkToObjective(*top, true);
    }
    // In objective-only mode no number is drawn for the chance; otherwise an urgent objective that
    // is far off can lose here to a power-up.
    if (!urgent.empty() && (objectiveOnly_ || random.Chance2dp(Adaptive().objectivePriority2dp))) {
        const int index = random.Range(0, static_cast<int>(urgent.size()));
        return WalkToObjective(*urgent[static_cast<size_t>(index)], true);
    }
    const auto& powerUps = World->Layout->PowerUpSpawns;
    if (!powerUps.empty() && random.Chance2dp(Adaptive().powerUpPriority2dp)) {
        const int index = random.Range(0, static_cast<int>(powerUps.size()));
        const FVector place = powerUps[static_cast<size_t>(index)]->Position;
        return WalkToPosition(AddRandomOffset(place, FixedNumber::Zero), false);
    }
    if (objectives.empty()) return {};
    const int index = random.Range(0, static_cast<int>(objectives.size()));
    return WalkToObjective(*objectives[static_cast<size_t>(index)], false);
}

// The goal is shifted by up to half the zone's radius along each axis, so bots with the same
// objective spread out.
Routine EntityAdaptiveAi::WalkToObjective(const IEntityObjectiveInterest& objective,
                                          bool prefersGoal) {
    return WalkToPosition(AddRandomOffset(objective.PlaceFor(*entity), objective.ZoneRadius()),
                          prefersGoal);
}

// On its way a bot fights, and lets enemies distract it, more or less.
Routine EntityAdaptiveAi::WalkToPosition(FVector goal, bool prefersGoal) {
    while (World->Pathfinder->ShouldWaitToSearch()) co_await NextFrame{};
    // Each walk writes its path into the shared path_, and SwitchTask clears it, so only one walk
    // may be under way at a time.
    World->Pathfinder->FindPath(entity->Position(), goal, path_);
    if (path_.empty()) {
        LogVerbose("Failed to walk to ", goal.ToString(), " from ", entity->Position().ToString(),
                   ", reseting.");
        // Without this pause, a bot whose goals cannot be reached could search again and again
        // with no wait in between. The task is replaced afterwards in either case.
        co_await FixedNumber::Half;
        if (!TryFindAndSwitchTargetNearBy(true)) SwitchTask(IdleTask());
        co_return;
    }
    const bool noDistractions =
        prefersGoal && !World->Random->Chance2dp(Adaptive().objectivePriority2dp);
    // Serves only for the time limit of each leg, reckoned at half the template's speed: with a
    // speed of 6, a leg of 9 gets 9 / 3 + 1 = 4 seconds.
    const FixedNumber speed = FixedMath::Max(
        FixedNumber::Half,
        ValueModifierUtils::GetInitialValue(Template().speed.Get()) * FixedNumber::Half);
    for (size_t i = 0; i < path_.size(); ++i) {
        const FVector next = AddRandomOffset(path_[i], FixedNumber::One);
        const FixedNumber distance = (entity->Position() - next).Magnitude();
        FixedNumber timeLeft = distance / speed + 1;
        while ((entity->Position() - next).SqrMagnitude() > 2) {
            if (!objectiveOnly_) {
                // A bot open to distraction ends its walk here to fight, while others only shoot
                // in passing. A valid target is simply found again and changes nothing, so this
                // does not cut short the walks of TryKillTargetTask.
                if (!noDistractions && TryFindAndSwitchTargetNearBy(false)) co_return;
                TryAttackTargetWhileTravelling();
            }
            entity->SetTargetPosition(next);
            timeLeft -= World->TickDeltaTime();
            if (timeLeft > 0) {
                co_await NextFrame{};
                continue;
            }
            LogVerbose("I tried to travel a distance of ", distance.DoubleValue(), " and gave up.");
            if (!target_ || target_->IsDead()) SwitchTask(IdleTask());
            co_return;
        }
    }
}

// --- Fighting

Routine EntityAdaptiveAi::TryKillTargetTask() {
    constexpr int kStep = 5;
    lastShotOnTargetTime_ = World->Time();
    entity->SetTargetPosition(entity->Position());
    bool lineOfSightBlocked = false;
    const auto toTarget = [&] { return (target_->Position() - entity->Position()).Normalized(); };
    // A step of length 5, turned away from the line to the target. Callers subtract it, so at 30
    // degrees the bot moves about 4.3 back and 2.5 sideways, while 70 to 119 degrees is mostly
    // sideways.
    const auto sideways = [&](int minDegrees, int maxDegrees) {
        const int degrees = World->Random->RangeWithPossibleInvert(minDegrees, maxDegrees);
        return FVector::RotateDegrees(toTarget(), FixedNumber::FromInt(degrees)) * kStep;
    };
    const auto targetIsThere = [&] {
        return target_ && !target_->NeedsRemoving && !target_->IsDead();
    };
    while (true) {
        if (!HasTarget()) {
            SwitchTask(IdleTask());
            co_return;
        }
        const int direction = GetPrefrredDirection();
        if (lineOfSightBlocked) {
            if (TryAltinativeTargetIfGettingImpatient()) co_return;
            Routine walk = WalkToPosition(entity->Position() - sideways(70, 120), false);
            while (walk.Step()) {
                co_await std::move(walk.Waiting().wait);
                if (!targetIsThere()) break;
            }
        }
        // The side step can take many frames, in which the target may have died or vanished.
        if (!HasTarget()) {
            SwitchTask(IdleTask());
            co_return;
        }
        if (direction < 0) {
            if (TryAltinativeTargetIfGettingImpatient()) co_return;
            SetFacing(toTarget());
            Routine walk = WalkToPosition(entity->Position() - sideways(15, 40), false);
            while (walk.Step()) {
                co_await std::move(walk.Waiting().wait);
                // Looks up after each step and drops the rest of the walk once the distance suits.
                // The target is checked first, since GetPrefrredDirection reads it.
                if (!targetIsThere() || GetPrefrredDirection() >= 0) break;
            }
        } else if (direction > 0) {
            if (TryAltinativeTargetIfGettingImpatient()) co_return;
            Routine walk = WalkToPosition(target_->Position(), false);
            while (walk.Step()) {
                co_await std::move(walk.Waiting().wait);
                if (!HasTarget() || GetPrefrredDirection() <= 0) break;
            }
        }
        // The flag has done its work, and Attack sets it again if a wall is still in the way. Each
        // round that gets this far passes the wait below, so the loop cannot spin within one
        // frame.
        lineOfSightBlocked = false;
        co_await NextFrame{};

        if (HasTarget() && target_->Effects->InvisibilityLock.IsReleased()) {
            const FixedNumber pause = Attack(lineOfSightBlocked);
            if (pause > 0) co_await pause;
        }
        // Asked again because the pause may have outlasted the target. One that is dead but still
        // there is left to the check at the top of the loop.
        if (!target_ || target_->Effects->InvisibilityLock.IsLocked()) {
            StopUsingMainWeapon();
            SwitchTask(IdleTask());
            co_return;
        }
    }
}

// Attacks the target, and returns for how long to do nothing else.
FixedNumber EntityAdaptiveAi::Attack(bool& lineOfSightBlocked) {
    const FVector way = target_->Position() - entity->Position();
    const FixedNumber distance = way.Magnitude();
    const FVector direction = way.NormalizedBy(distance);
    // This happens not only in a chase: GetIdealDistance can hold a bot outside its range while a
    // short weapon recovers.
    if (distance >= ClampedMainAbilityRange()) {
        SetFacing(direction);
        return ShuffleAndWait();
    }
    const bool facesLastAim = AttackWithBusyWeapon(direction, distance);
    EntityUltimateCharge* ultimate = entity->UltimateCharge;
    // The count comes from the last full search. This only starts the ultimate; its shots are made
    // by FireAtTarget in later rounds, once it is active.
    if (nearbyEnemyCount_ >= 2 && ultimate && !ultimate->Active() && ultimate->IsFullyCharged()) {
        lastShotOnTargetTime_ = World->Time();
        StopUsingMainWeapon();
        entity->Abilities->UseWeapon(WeaponTypeAssignment::StartUltimate, target_->Position(), 0);
        return FixedNumber::Zero;
    }
    // A held trigger renews lastPrimaryAbilityTime_, so the weapon counts as busy here. An active
    // ultimate gets past this all the same.
    if (IsPrimaryWeaponBusy() && !(ultimate && ultimate->Active())) {
        if (facesLastAim) SetFacing(direction);
        return ShuffleAndWait();
    }
    FireAtTarget(direction, distance, lineOfSightBlocked);
    return FixedNumber::Zero;
}

// What to do with a held trigger, a jammed weapon, or one that is not ready yet. True while the
// trigger is held.
bool EntityAdaptiveAi::AttackWithBusyWeapon(FVector direction, FixedNumber distance) {
    const bool isBusy = IsPrimaryWeaponBusy();
    if (hold_) {
        // Renewed in each round of the hold, so more than a second must pass after the release
        // before the next shot.
        lastPrimaryAbilityTime_ = World->Time();
        SetFacing((hold_->aimedAt - entity->Position()).Normalized());
        // Between two aims the bot keeps facing the old spot, and so lags behind a target that
        // moves.
        if (World->Time() > hold_->nextAimTime) {
            hold_->nextAimTime = World->Time() + GetMainAbilityNextAimDuration();
            hold_->aimedAt = target_->Position();
        }
        if (World->Time() > hold_->stopTime) StopUsingMainWeapon();
        return true;
    }
    if (weapons_.main.ability->aiUsesHoldDown && weapons_.main.state->IsNowJammed()) {
        lastPrimaryAbilityTime_ = World->Time();
    } else if (isBusy) {
        SetFacing(direction);
        if (entity->ControlInput) {
            entity->ControlInput->AimingDistance =
                distance * World->Random->Range(FixedNumber::FromTwoDecimal(-90),
                                                FixedNumber::FromTwoDecimal(110));
        }
        if (distance < weapons_.autoAttack.range) TryAutoAttack();
    }
    return false;
}

// Fires the one weapon that is due: the ultimate's while it is active, otherwise the main one. A
// wall in between stops both and makes TryKillTargetTask step aside in its next round.
void EntityAdaptiveAi::FireAtTarget(FVector direction, FixedNumber distance,
                                    bool& lineOfSightBlocked) {
    lastShotOnTargetTime_ = World->Time();
    EntityAbilities& abilities = *entity->Abilities;
    const EntityUltimateCharge* ultimate = entity->UltimateCharge;
    const RayCast sight(entity->Position(), target_->Position() - entity->Position(),
                        FixedNumber::Zero);
    RayCastResult wall;
    if (World->Layout->TestRay(sight, wall, weapons_.SightMask())) {
        lineOfSightBlocked = true;
        StopUsingMainWeapon();
    } else if (!ultimate || !ultimate->Active() || !weapons_.ultimate) {
        UseMainWeapon(distance, direction);
    } else if (EnoughTimeSinceFiringUltimate()) {
        // Within 5 seconds of the last ultimate shot nothing is fired at all, not even the main
        // weapon.
        lastUltimateAbilityTime_ = World->Time();
        StopUsingMainWeapon();
        const WeaponTypeAssignment replaced = ultimate->ActiveWeaponReplaceFrom();
        abilities.UseWeapon(
            replaced == WeaponTypeAssignment::None ? WeaponTypeAssignment::Ultimate : replaced,
            target_->Position(), 0);
    }
}

// A bot takes a step anywhere: nobody stands still in a fight.
FixedNumber EntityAdaptiveAi::ShuffleAndWait() {
    // The step is up to 3 units along each axis. The caller then pauses for 0.2 to 0.8 seconds, in
    // which the bot can walk but starts no attack.
    constexpr int64_t kMost = FixedNumber::GetTwoDecimalRaw(300);
    WorldRandom& random = *World->Random;
    const int64_t x = random.RangeRaw(-kMost, kMost);
    const int64_t y = random.RangeRaw(-kMost, kMost);
    entity->SetTargetPosition(entity->Position() + FVector::FromRaw(x, y));
    return random.Range(FixedNumber::FromTwoDecimal(20), FixedNumber::FromTwoDecimal(80));
}

}  // namespace grindle
