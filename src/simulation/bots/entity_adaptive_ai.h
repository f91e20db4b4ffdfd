#pragma once

#include <optional>
#include <vector>

#include "config/gameplay/bots.h"
#include "config/root/game_config_cache.h"
#include "foundation/core/ref.h"
#include "foundation/math/fvector.h"
#include "foundation/routines/routine.h"
#include "simulation/bots/ai_controller.h"
#include "simulation/bots/bot_weapons.h"
#include "simulation/entities/entity_component.h"

namespace grindle {

class CastData;
class IEntityObjectiveInterest;
class WorldTask;
struct CastDataTarget;

// A computer player's mind. It sees the same world as everybody and uses the same hands: a place to
// walk to, a way to face, and weapon slots. Every participant runs it for itself, so it must draw
// from the world's random numbers in the same order everywhere, and nowhere else.
//
// One task runs at a time: IdleTask looks for something to do, TryKillTargetTask fights. Both live
// in adaptive_tasks.cpp; what they decide while fighting is in adaptive_fighting.cpp.
class EntityAdaptiveAi : public AbstractEntityComponent, public AIController {
  public:
    EntityAdaptiveAi();
    ~EntityAdaptiveAi() override;
    const char* Name() const override { return "EntityAdaptiveAi"; }
    using AbstractEntityComponent::SetParent;
    void SetParent(Entity& parent) override;
    void Tick() override;
    void OnRemoved() override { Stop(); }

    void Start(const AiTemplate& bot) override;
    void Stop() override;
    bool IsActive() const override { return currentTask_ != nullptr; }
    void ResetCurrentGoals() override;
    void ForceSetTarget(Entity* target) override;
    void ForceSetObjectiveOnlyMode(bool on) override;

  private:
    void DecideWeapon();
    void OnGearChanged(const GearTemplate*, const GearTemplate*) { DecideWeapon(); }
    void SwitchTask(Routine task);
    void SetFacing(FVector facing);  // for a few frames
    FVector AddRandomOffset(FVector position, FixedNumber maxOffset) const;

    // --- Reactions
    void Listen(bool on);
    void OnReceivedDamage(CastData& cast, CastDataTarget& target);
    void OnProducedDamage(CastData& cast, CastDataTarget& target);
    void OnHealthChanged(Entity& self, FixedNumber before);
    void OnStartedAbility(const AbilityTemplate& ability);
    void OnAssistAdded(PlayerStatKey key, FixedNumber value);

    using Emotes = GameConfigCache::Records<EmoteTemplate>;
    void MaybeDoEmote(const Emotes& emotes, FixedNumber chance, int minMsToWait, int maxMsToWait);
    void DoOpeningEmote();

    // --- Tasks
    Routine IdleTask();
    Routine WalkToNextGoal(bool& isTopPriority);
    Routine WalkToPosition(FVector goal, bool prefersGoal);
    Routine WalkToObjective(const IEntityObjectiveInterest& objective, bool prefersGoal);
    Routine TryKillTargetTask();
    FixedNumber Attack(bool& lineOfSightBlocked);
    bool AttackWithBusyWeapon(FVector direction, FixedNumber distance);
    void FireAtTarget(FVector direction, FixedNumber distance, bool& lineOfSightBlocked);
    FixedNumber ShuffleAndWait();

    // --- Fighting
    bool HasTarget() const;
    bool LeavesAlone(const Entity& candidate) const;
    Entity* FindTargetNearBy(bool tryingToFindBetterTarget);
    bool TryFindAndSwitchTargetNearBy(bool tryingToFindBetterTarget);
    bool TryAltinativeTargetIfGettingImpatient();
    bool UseMainWeapon(FixedNumber distanceToTarget, FVector dirToTarget);
    void HoldMainWeapon(FVector aimedAt);
    void StopUsingMainWeapon();
    bool ShouldUseMainWeaponBasedOnHeatUp() const;
    void TryAttackTargetWhileTravelling();
    bool TryAutoAttack();
    bool IsPrimaryWeaponBusy() const;
    bool EnoughTimeSinceFiringPrimary() const;
    bool EnoughTimeSinceFiringUltimate() const;
    FixedNumber ClampedMainAbilityRange() const;
    FixedNumber GetMainAbilityNextAimDuration() const;
    FixedNumber GetIdealDistance() const;
    int GetPrefrredDirection() const;  // -1: too close, 1: too far

    const AiTemplate* bot_ = nullptr;  // from the first Start on
    const AiAdaptiveTemplate& Adaptive() const { return *bot_->adaptive; }
    static FixedNumber Hundredths(int value) { return FixedNumber::FromTwoDecimal(value); }
    BotWeapons weapons_;
    Ref<WorldTask> currentTask_;
    Ref<Entity> target_;
    int nearbyEnemyCount_ = 0;  // of the last look around
    bool objectiveOnly_ = false;
    bool isInLesson_ = false;
    int facingResetFrame_ = -1;
    std::vector<FVector> path_;

    // All these are world times.
    FixedNumber lastShotOnTargetTime_;
    FixedNumber lastPrimaryAbilityTime_;
    FixedNumber lastUltimateAbilityTime_;
    struct Hold {
        FixedNumber stopTime;
        FixedNumber nextAimTime;
        FVector aimedAt;
    };
    std::optional<Hold> hold_;  // while the main weapon's trigger is down
};

}  // namespace grindle
