// How a bot chooses whom to fight, aims, and keeps its distance.
#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "simulation/bots/entity_adaptive_ai.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/world_layout.h"

namespace grindle {
namespace {
FVector Rotate(FVector direction, int degrees) {
    return FVector::RotateDegrees(direction, FixedNumber::FromInt(degrees));
}
}  // namespace

// --- Targets

// A hero without a weapon fights nobody.
bool EntityAdaptiveAi::HasTarget() const {
    return weapons_.main && target_ && target_->IsAlive() && target_->Team() != entity->Team();
}

// In a lesson, things stand there for the player to shoot at.
bool EntityAdaptiveAi::LeavesAlone(const Entity& candidate) const {
    return isInLesson_ && !candidate.CharacterTemplate;
}

// A target is the better the nearer and the weaker it is.
Entity* EntityAdaptiveAi::FindTargetNearBy(bool tryingToFindBetterTarget) {
    // A valid target is kept without a new search, and nearbyEnemyCount_ then keeps the number
    // from the last full one, which Attack reads when it decides on the ultimate.
    if (!tryingToFindBetterTarget && HasTarget()) return target_;
    nearbyEnemyCount_ = 0;
    if (!weapons_.main) return nullptr;
    const FVector position = entity->Position();
    // The weapon's range, held between two limits in hundredths: with limits of 600 and 1500, a
    // range of 4 gives a vision of 6 and a range of 20 gives 15.
    const FixedNumber vision = FixedMath::Clamp(weapons_.main.range, Hundredths(bot_->minVision2dp),
                                                Hundredths(bot_->maxVision2dp));
    const FixedNumber bias = Hundredths(Adaptive().enemyHealthBias2dp);
    const int sightMask = static_cast<int>(weapons_.main.ability->sightTestMask);

    Entity* best = nullptr;
    FixedNumber bestScore = FixedNumber::FromInt(-1000000);
    for (const Ref<Entity>& candidate : World->Entities->Entities()) {
        if (!candidate->IsTargetable() || candidate->Team() == 0 ||
            candidate->Team() == entity->Team() || !candidate->HasBaseHealth() ||
            candidate->Effects->InvisibilityLock.IsLocked() || LeavesAlone(*candidate) ||
            !candidate->Positioning->InRangeFromOuter(position, vision)) {
            continue;
        }
        ++nearbyEnemyCount_;
        const FVector way = candidate->Position() - position;
        // With a vision of 12 and a bias of 4, an unhurt enemy at distance 6 scores 6, while one
        // at distance 8 with a quarter of its health scores 4 + 3 = 7 and wins.
        const FixedNumber score =
            vision - way.Magnitude() + (1 - candidate->Health() / candidate->MaxHealth()) * bias;
        if (score <= bestScore) continue;
        RayCastResult wall;
        // Walls matter only when a better target is sought. A first target may stand behind one,
        // and TryKillTargetTask then steps aside to get a clear shot.
        if (tryingToFindBetterTarget && sightMask != 0 &&
            World->Layout->TestRay(RayCast(position, way, FixedNumber::Zero), wall, sightMask)) {
            continue;
        }
        bestScore = score;
        best = candidate;
    }
    return best;
}

// True means that the running task was replaced, so a task that calls this must return at once.
// Finding nobody counts as a change too when target_ was set; the new task then goes idle.
bool EntityAdaptiveAi::TryFindAndSwitchTargetNearBy(bool tryingToFindBetterTarget) {
    Entity* found = FindTargetNearBy(tryingToFindBetterTarget);
    if (found == target_.Get()) return false;
    target_ = found;
    SwitchTask(TryKillTargetTask());
    return true;
}

// Goes by the time since lastShotOnTargetTime_. With limits of 300 and 800, each call from 3
// seconds on seeks a better target, and at 8 seconds the bot goes idle. A limit of 0 switches its
// step off.
bool EntityAdaptiveAi::TryAltinativeTargetIfGettingImpatient() {
    const FixedNumber waited = World->Time() - lastShotOnTargetTime_;
    const auto isOver = [&](int limit) { return limit > 0 && waited >= Hundredths(limit); };
    if (isOver(Adaptive().changeTargetMinSecs2dp) && TryFindAndSwitchTargetNearBy(true)) {
        return true;
    }
    if (!isOver(Adaptive().maxChaseSecs2dp)) return false;
    SwitchTask(IdleTask());
    return true;
}

// --- Weapons

bool EntityAdaptiveAi::EnoughTimeSinceFiringPrimary() const {
    return lastPrimaryAbilityTime_ + 1 < World->Time();
}
bool EntityAdaptiveAi::EnoughTimeSinceFiringUltimate() const {
    return lastUltimateAbilityTime_ + 5 < World->Time();
}
bool EntityAdaptiveAi::IsPrimaryWeaponBusy() const {
    return !entity->Abilities->CanUseWeapon(weapons_.main.slot) || !EnoughTimeSinceFiringPrimary();
}
FixedNumber EntityAdaptiveAi::ClampedMainAbilityRange() const {
    return FixedMath::Min(Hundredths(Adaptive().abilityRangeCap2dp), weapons_.main.range);
}

// Returns whether a shot was made. The heat test and the ability can still refuse at the end, when
// the bot has already turned and set its aiming distance.
bool EntityAdaptiveAi::UseMainWeapon(FixedNumber distanceToTarget, FVector dirToTarget) {
    if (!target_ || !weapons_.main || !entity->Abilities->CanUseWeapon(weapons_.main.slot) ||
        !target_->Position().InRange(entity->Position(), weapons_.main.range)) {
        return false;
    }
    // Bots miss as people do. The second draw always gives 2, and has to be made all the same.
    WorldRandom& random = *World->Random;
    int rotation = 0;
    FixedNumber offset;
    // The upper bounds are exclusive: a miss turns the aim by 5 to 19 degrees, a good shot by -2
    // to 1 degrees and shifts the distance by at most one unit.
    if (random.Chance2dp(bot_->missChance2dp)) {
        rotation = random.RangeWithPossibleInvert(5, 20);
        offset = FixedNumber::FromInt(random.RangeWithPossibleInvert(2, 3));
    } else {
        rotation = random.Range(-2, 2);
        offset = Hundredths(random.Range(-100, 100));
    }
    const FVector aim = Rotate(dirToTarget, rotation);
    SetFacing(aim);
    const FixedNumber distance =
        FixedMath::Clamp(FixedMath::Max(FixedNumber::Half, distanceToTarget + offset),
                         FixedNumber::One, ClampedMainAbilityRange());
    if (entity->ControlInput) entity->ControlInput->AimingDistance = distance;
    const FVector point = entity->Position() + aim * distance;
    if (!ShouldUseMainWeaponBasedOnHeatUp() ||
        !entity->Abilities->UseWeapon(weapons_.main.slot, point, 0)) {
        return false;
    }
    if (weapons_.main.ability->aiUsesHoldDown) HoldMainWeapon(point);
    lastPrimaryAbilityTime_ = World->Time();
    return true;
}

// Bots that miss more hold longer and aim again later.
void EntityAdaptiveAi::HoldMainWeapon(FVector aimedAt) {
    const FixedNumber heatLeft = weapons_.heatUpTime - weapons_.main.state->Heat;
    // With 4 seconds to heat up, no heat yet and a miss chance of 50, the hold lasts from 0.25 to
    // 4 * 0.5 - 0.1 = 1.9 seconds, and the aim is renewed after 0.5 * 2 = 1 second.
    const FixedNumber duration = World->Random->Range(
        FixedNumber::Quarter, heatLeft * Hundredths(bot_->missChance2dp) - Hundredths(10));
    hold_ =
        Hold{World->Time() + duration, World->Time() + GetMainAbilityNextAimDuration(), aimedAt};
    entity->Abilities->StartUsingWeapon(weapons_.main.slot);
}

FixedNumber EntityAdaptiveAi::GetMainAbilityNextAimDuration() const {
    return Hundredths(bot_->missChance2dp) * (weapons_.heatUpTime * FixedNumber::Half);
}

// Weapons without a held trigger pass. With a heat-up time of 4 and heat at 3, the left side is 1
// / 4 + 0.25 = 0.5, so a miss chance of 40 fires and one of 60 does not.
bool EntityAdaptiveAi::ShouldUseMainWeaponBasedOnHeatUp() const {
    if (!weapons_.main.ability->aiUsesHoldDown) return true;
    const FixedNumber heatLeft = weapons_.heatUpTime - weapons_.main.state->Heat;
    return heatLeft / weapons_.heatUpTime + FixedNumber::Quarter > Hundredths(bot_->missChance2dp);
}

void EntityAdaptiveAi::StopUsingMainWeapon() {
    if (!hold_) return;
    hold_.reset();
    entity->Abilities->StopUsingWeapon(weapons_.main.slot);
}

// Needs a target, as target_ is read unchecked. Unlike UseMainWeapon, it aims at the exact
// position.
bool EntityAdaptiveAi::TryAutoAttack() {
    const BotWeapons::Weapon& weapon = weapons_.autoAttack;
    if (!weapon || !entity->Abilities->CanUseWeapon(weapon.slot) ||
        !target_->Position().InRange(entity->Position(), weapon.range)) {
        return false;
    }
    return entity->Abilities->UseWeapon(weapon.slot, target_->Position(), 0);
}

// One frame of fighting on the move. The frame that finds a target does not attack it yet, and
// setting target_ here does not switch the task, so the walk goes on.
void EntityAdaptiveAi::TryAttackTargetWhileTravelling() {
    if (!HasTarget()) {
        target_ = FindTargetNearBy(false);
        return;
    }
    const FVector way = target_->Position() - entity->Position();
    const FixedNumber distance = way.Magnitude();
    const FVector direction = way.NormalizedBy(distance);
    if (!EnoughTimeSinceFiringPrimary() || !UseMainWeapon(distance, direction)) TryAutoAttack();
    SetFacing(direction);
}

// --- Distance

// The ideal distance is just inside the weapon's range. While the main weapon recovers, a fighter
// at close quarters steps back, and one at middle range uses what it has left.
FixedNumber EntityAdaptiveAi::GetIdealDistance() const {
    constexpr auto kShortRange = FixedNumber::FromInt(7);
    constexpr auto kLongRange = FixedNumber::FromInt(20);
    constexpr auto kLongCooldown = FixedNumber::FromInt(4);
    const BotWeapons::Weapon& main = weapons_.main;
    const BotWeapons::Weapon& second = weapons_.autoAttack;
    const FixedNumber ideal =
        FixedMath::Max(FixedNumber::Half, ClampedMainAbilityRange() - FixedNumber::Two);
    const auto recovers = [&](int seconds) {
        return main.state->ChargedCount <= 0 && main.state->CooldownLeft > seconds;
    };
    // A weapon of range 5 under a higher cap keeps 3 away, and 11 while it has no charge and more
    // than a second of cooldown left.
    if (main.range <= kShortRange) return recovers(1) ? ideal + 8 : ideal;
    if (main.range >= kLongRange ||
        ValueModifierUtils::GetInitialValue(main.ability->cooldown.Get()) < kLongCooldown) {
        return ideal;
    }
    if (!second) return ideal + 4;
    if (!recovers(2)) return ideal;
    // With ranges of 12 and 6, the bot stays at 9 while the second weapon recovers too, and closes
    // in to 5 when that one can fire.
    if (second.state->CoolingDown() || second.state->CooldownLeft > 1) {
        return (second.range + main.range) * FixedNumber::Half;
    }
    return FixedMath::Max(FixedNumber::One, second.range - 1);
}

// Gives -1 to back off, 1 to close in and 0 to stay. The margin of 2 prevents pacing to and fro:
// at an ideal of 8, distances from 6 to 10 give 0.
int EntityAdaptiveAi::GetPrefrredDirection() const {
    const FixedNumber distance = (target_->Position() - entity->Position()).Magnitude();
    const FixedNumber difference = distance - GetIdealDistance();
    return difference < -2 ? -1 : difference > 2 ? 1 : 0;
}

}  // namespace grindle
