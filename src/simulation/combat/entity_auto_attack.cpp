/*
 * Fires the template's auto attack slot without player input. Each tick that an attack can start,
 * Tick sets the range, gathers the attackable targets, lets ChooseTarget pick one, waits out an
 * optional delay and then calls UseWeapon on the abilities component. The direction to the target
 * is only queued at that point; OnStartedPreProduceAbility turns the entity when an ability
 * begins. SetParent has to come first, since the other methods read the ability state it looks up.
 */
#include "simulation/combat/entity_auto_attack.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_targeting.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"

namespace grindle {
namespace {

// The candidate of the highest score, the first of equals; only scores above the least count.
template <class Score>
Entity* Best(const List<Entity*>& targets, FixedNumber least, Score score) {
    // The threshold is a copy that rises with each better score, so scores 3, 5, 5 over a least of
    // 0 give the second target.
    Entity* best = nullptr;
    for (Entity* target : targets) {
        const FixedNumber value = score(*target);
        if (value > least) {
            least = value;
            best = target;
        }
    }
    return best;
}

}  // namespace

void EntityAutoAttack::SetParent(Entity&) {
    EntityAbilities& abilities = *entity->Abilities;
    abilities.StartedPreProduceAbility.Add(
        Bind<&EntityAutoAttack::OnStartedPreProduceAbility>(this));
    // When the lock is retained, the queued direction is dropped, so an ability that starts later
    // does not turn the entity towards an old target.
    abilities.UseLock.Retained.Add(Bind<&EntityAutoAttack::ForgetFacing>(this));
    const AbilityTemplate* ability = entity->Gear->GetBaseWeaponAbility(Template().autoAttack);
    if (!ability) {
        throw InvalidOperationError(
            std::string(Name()) +
            " Requires auto attack ability to exist. Check first before adding.");
    }
    state_ = &abilities.GetState(*ability);
    // An ability that targets just its caster says nothing about whom to fire at, so CanAttack
    // then picks by team instead of by the ability's own targeting.
    aimsAtEnemies_ =
        ability->targetTypes.size() == 1 && ability->targetTypes[0] == TargetingType::Self;
}

void EntityAutoAttack::OnRemoved() {
    entity->Abilities->StartedPreProduceAbility.Remove(
        Bind<&EntityAutoAttack::OnStartedPreProduceAbility>(this));
    entity->Abilities->UseLock.Retained.Remove(Bind<&EntityAutoAttack::ForgetFacing>(this));
}

bool EntityAutoAttack::CanStartAttack() const {
    const EntityAbilities& abilities = *entity->Abilities;
    return state_->ReadyToFire(false) && abilities.UseLock.IsReleased() &&
           (Template().autoAttackCanUseWhilstAiming ||
            abilities.ActiveAimingWeapon() == WeaponTypeAssignment::None);
}

void EntityAutoAttack::Tick() {
    // The waited time is left alone here; it starts over when no target is found or when the delay
    // has run out.
    if (!Enabled || !CanStartAttack()) return ForgetFacing();
    // CanAttack reads this range, so it has to be set before the targets are gathered.
    range_ = ValueModifierUtils::GetModified(state_->Template.distance, &Modifiers());
    targets_.clear();
    World->Entities->ForEachTargetable([&](Entity& target) {
        if (CanAttack(target)) targets_.push_back(&target);
        return true;
    });
    const Entity* target = ChooseTarget(targets_);
    if (!target) {
        waitedTime_ = FixedNumber::Zero;
        return;
    }
    const FixedNumber delay = FixedNumber::FromTwoDecimal(Template().autoAttackDelay2dp);
    if (delay > 0) {
        // With a delay of 0.5 and ticks of 0.2, the sum goes 0.2, 0.4, 0.6 and the attack comes on
        // the third tick. A change of target does not restart the wait.
        waitedTime_ += World->TickDeltaTime();
        if (waitedTime_ < delay) return;
        waitedTime_ = FixedNumber::Zero;
    }
    // Queued before UseWeapon, so that the handler finds it even if the ability starts within that
    // call.
    queuedFacing_ = (target->Position() - entity->Position()).Normalized();
    entity->Abilities->UseWeapon(Template().autoAttack, target->Position(), 0);
}

bool EntityAutoAttack::CanAttack(const Entity& target) const {
    if (&target == entity) return false;
    const AbilityTemplate& ability = state_->Template;
    // Team 0 is never attacked here, and heroes-only abilities leave out entities that have a
    // parent.
    const bool matches = aimsAtEnemies_
                             ? !(ability.targetHeroesOnly && target.Parent()) &&
                                   target.Team() != 0 && target.Team() != entity->Team()
                             : WorldAbilityTargeting::TargetingMatches(*entity, ability, target);
    return matches && target.Position().InRange(entity->Position(), range_);
}

Entity* EntityAutoAttack::ChooseTarget(const List<Entity*>& targets) const {
    if (targets.size() < 2) return targets.empty() ? nullptr : targets[0];
    const FVector position = entity->Position();
    switch (Template().autoAttackTargetType) {
        case AutoAttackTargetType::First:
            return targets[0];
        case AutoAttackTargetType::Nearest:
            return Best(targets, FixedNumber::MinValue, [&](const Entity& target) {
                // Negated so that the nearest scores highest: distances 3 and 5 give -9 and -25.
                return -(target.Position() - position).SqrMagnitude();
            });
        case AutoAttackTargetType::ClosestToFacingWhenMoving: {
            const FVector way = entity->Positioning->PositionMovementDirection().Normalized();
            return Best(targets, FixedNumber::NegativeOne, [&](const Entity& target) {
                // The score is near 1 straight ahead and near -1 behind. If the movement direction
                // is zero, all score 0 and the first target wins.
                return way.Dot((target.Position() - position).Normalized());
            });
        }
    }
    return nullptr;
}

void EntityAutoAttack::OnStartedPreProduceAbility(const AbilityTemplate&) {
    // Without a queued direction the facing stays as it is; with one, it is used once and then
    // forgotten.
    if (!queuedFacing_.HasMagnitude()) return;
    entity->SetFacing(queuedFacing_);
    ForgetFacing();
}

}  // namespace grindle
