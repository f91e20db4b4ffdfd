/*
 * Creates an entity for a team's NPC player and looks after it. Enabling the node, a trigger and
 * the respawn timer in Tick() all lead to Spawn(), which refuses while the last entity is still
 * active. Each spawn also starts routines that walk the entity, turn its lost health into score or
 * choose its targets. They hold their own Ref to the entity and end once it is no longer active,
 * so a respawn starts a fresh set.
 */
#include "simulation/level/nodes/spawn_entity_node.h"

#include <algorithm>

#include "config/gameplay/abilities.h"
#include "config/gameplay/bots.h"
#include "config/gameplay/entities.h"
#include "simulation/bots/entity_adaptive_ai.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_auto_attack.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/core/world_tasks.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_players.h"

namespace grindle {

void LvlActSpawnEntityNode::Start() {
    spawnPoints_ = NodesContext->FindFromIds<LevelNode>(NodeTemplate.spawnPoints);
    wayPoints_ = NodesContext->FindFromIds<LevelNode>(NodeTemplate.wayPoints);
    // The point lists must be filled before this: if the node is enabled in here and spawnOnInit
    // is set, Spawn() already needs them. canSpawnOnEnable_ is set after it, so that such an early
    // OnEnable() does not spawn by itself.
    LevelNode::Start();
    canSpawnOnEnable_ = true;
}

void LvlActSpawnEntityNode::OnEnable() {
    if (canSpawnOnEnable_ || NodeTemplate.spawnOnInit) Spawn();
}

void LvlActSpawnEntityNode::OnDisable() {
    if (!spawn_ || !spawn_->IsActive()) return;
    spawn_->MarkForRemoval();
    spawn_ = nullptr;
}

void LvlActSpawnEntityNode::Tick() {
    if (!spawn_ || !spawn_->IsDead()) return;
    // The exchange lets the action fire once per spawned entity, though it may stay dead for many
    // ticks; Spawn() clears the flag for the next one.
    if (NodeTemplate.actionOnDeath && !std::exchange(triggeredDeathAction_, true)) {
        TriggerAction(NodeTemplate.actionOnDeath.Get(), nullptr);
    }
    // Below 1 the timer replaces nobody, and only a trigger or enabling the node again leads to
    // Spawn().
    if (NodeTemplate.respawnAfterSeconds < 1) return;
    secondsSinceDead_ += World->TickDeltaTime();
    if (secondsSinceDead_ < FixedNumber::FromInt(NodeTemplate.respawnAfterSeconds)) return;
    secondsSinceDead_ = FixedNumber::Zero;
    Spawn();
}

void LvlActSpawnEntityNode::Spawn() {
    if (!NodeTemplate.entity() || (spawn_ && spawn_->IsActive())) return;
    WorldPlayer* owner = World->Players->GetNpcPlayerForTeam(NodeTemplate.team);
    if (!owner) return;
    Entity& entity = World->entityFactory->Create(NodeTemplate.entity(), *owner);
    spawn_ = entity;
    triggeredDeathAction_ = false;
    entity.SetPosition(ChoosePosition());
    // The target is the place where it stands, so it starts with no way to go.
    entity.SetTargetPosition(entity.Position());
    entity.SetFacing(Facing);
    entity.name.clear();
    entity.TriggersLabel = NodeTemplate.labelSpawn;
    entity.Modifiers->Add(NodeTemplate.modifiers);
    // Position, label and modifiers are set before this, so that whoever meets the entity in the
    // world finds it complete. The routines start after it, because they end as soon as they find
    // the entity inactive.
    World->Entities->Add(entity);
    StartTasks(entity);
}

FVector LvlActSpawnEntityNode::ChoosePosition() const {
    if (spawnPoints_.empty()) return Position;
    const int count = static_cast<int>(spawnPoints_.size());
    // The upper bound has to be exclusive: with three points the index may be 0, 1 or 2.
    return spawnPoints_[static_cast<size_t>(World->Random->Range(0, count))]->Position;
}

void LvlActSpawnEntityNode::StartTasks(Entity& entity) {
    AIController* bot = nullptr;
    if (NodeTemplate.aiTemplate()) {
        // The entity takes over the component, and bot merely points to it; DirectBot() checks
        // that the entity is active before each use.
        bot = entity.AddComponent(std::make_unique<EntityAdaptiveAi>());
        bot->Start(*NodeTemplate.aiTemplate());
    }
    const auto start = [&](Routine routine) { World->Tasks->Start(std::move(routine), nullptr); };
    if (!wayPoints_.empty()) start(Patrol(entity));
    if (NodeTemplate.translateHealthToScore > 0) start(TurnHealthIntoScore(entity));
    if (NodeTemplate.prioritizeTargets.empty()) return;
    // With a bot, its controller is told whom to fight. Without one the auto attack is steered
    // directly, and an entity that has neither ignores prioritizeTargets.
    if (bot) {
        start(DirectBot(entity, bot));
    } else if (auto* attack = entity.GetComponent<EntityAutoAttack>()) {
        start(DirectAutoAttack(entity, attack));
    }
}

Routine LvlActSpawnEntityNode::Patrol(Ref<Entity> entity) const {
    entity->SetFacing(FVector());  // where it walks
    const FixedNumber pause = FixedNumber::FromTwoDecimal(NodeTemplate.wayPointDelaySecs2dp);
    // The modulo leads from the last point back to the first. It needs at least one point, which
    // StartTasks() checks.
    for (size_t next = 0; entity->IsActive(); next = (next + 1) % wayPoints_.size()) {
        if (pause > 0) co_await pause;
        const FVector target = wayPoints_[next]->Position;
        // The target is set anew each frame, so a change made elsewhere does not end the patrol. A
        // point counts as reached within a distance of 1.
        do {
            entity->SetTargetPosition(target);
            co_await NextFrame{};
        } while (entity->IsActive() && !entity->Position().InRange(target, FixedNumber::One));
    }
}

// Lost health becomes score, and healing takes none back: in the end the whole amount is given.
Routine LvlActSpawnEntityNode::TurnHealthIntoScore(Ref<Entity> entity) const {
    int left = NodeTemplate.translateHealthToScore;
    FixedNumber lastPercent = FixedNumber::One;
    FixedNumber remainder;
    while (entity->IsActive()) {
        // The level already paid for is the ceiling, so health that is healed and lost again does
        // not pay twice.
        const FixedNumber percent =
            FixedMath::Min(lastPercent, entity->Health() / entity->MaxHealth());
        const FixedNumber score =
            (lastPercent - percent) * NodeTemplate.translateHealthToScore + remainder;
        // Only whole points are given, and lastPercent stays put until there is one, so small
        // losses add up. With 10 points in all, a fall to 75% health is worth 2.5: 2 are given,
        // 0.5 is carried over and 8 are left. At 50% it is 2.5 + 0.5, so 3 more are given and 5
        // are left.
        if (const int whole = score.IntValue(); whole > 0) {
            left -= whole;
            World->Scores->AddOtherTeamScore(entity->Team(), whole);
            remainder = score - whole;
            lastPercent = percent;
        }
        co_await NextFrame{};
    }
    if (left > 0) World->Scores->AddOtherTeamScore(entity->Team(), left);
}

Entity* LvlActSpawnEntityNode::FindPriorityTarget(const Entity& entity, FixedNumber range) const {
    Entity* found = nullptr;
    World->Entities->ForEachTargetable([&](Entity& target) {
        // One matching filter is enough, so among several candidates the order of the iteration
        // decides. Returning false ends it at the first find.
        const bool wanted = std::any_of(
            NodeTemplate.prioritizeTargets.begin(), NodeTemplate.prioritizeTargets.end(),
            [&](const auto& filter) { return target.MatchesFilter(filter.Get()); });
        if (wanted && (range <= 0 || target.Position().InRange(entity.Position(), range))) {
            found = &target;
        }
        return !found;
    });
    return found;
}

Routine LvlActSpawnEntityNode::DirectBot(Ref<Entity> entity, AIController* bot) const {
    while (entity->IsActive()) {
        const Ref<Entity> target = FindPriorityTarget(*entity, FixedNumber::Zero);
        // Stays with one target until it dies, forcing it on the bot each frame. Then, or when
        // there was none, the next search comes half a second later.
        while (entity->IsActive() && target && target->IsAlive()) {
            bot->ForceSetTarget(target);
            co_await NextFrame{};
        }
        co_await FixedNumber::Half;
    }
}

Routine LvlActSpawnEntityNode::DirectAutoAttack(Ref<Entity> entity,
                                                EntityAutoAttack* attack) const {
    const AbilityTemplate& ability = attack->AutoAttackState().Template;
    while (entity->IsActive()) {
        // Worked out for each search, because modifiers can change the reach in between.
        const FixedNumber range =
            ValueModifierUtils::GetModified(ability.distance, entity->Modifiers);
        const Ref<Entity> target = FindPriorityTarget(*entity, range);
        while (entity->IsActive() && target && target->IsAlive() && attack->CanAttack(*target)) {
            // Off while this routine attacks for the entity, so that the two do not compete. It
            // goes on again below as soon as the target is dead or can no longer be attacked.
            attack->Enabled = false;
            if (attack->CanStartAttack()) {
                entity->Abilities->UseWeapon(entity->Template.autoAttack, target->Position(), 0);
            }
            co_await NextFrame{};
        }
        attack->Enabled = true;
        co_await FixedNumber::Half;
    }
}

}  // namespace grindle
