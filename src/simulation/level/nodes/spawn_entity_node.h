#pragma once

#include <vector>

#include "config/gameplay/level_nodes_actions.h"
#include "foundation/core/ref.h"
#include "foundation/routines/routine.h"
#include "simulation/level/nodes/level_node.h"

namespace grindle {

class AIController;
class EntityAutoAttack;

// Keeps one scripted entity in the arena: an opponent, a guard on patrol, something to destroy.
class LvlActSpawnEntityNode : public NodeOf<LvlActSpawnEntityTemplate, TriggableNode> {
  public:
    using NodeOf::NodeOf;
    void Start() override;
    void Tick() override;
    void TriggerNode(const TriggerContext&) override { Spawn(); }

    Entity* SpawnedEntity() const { return spawn_; }  // the last one

  private:
    void OnEnable() override;
    void OnDisable() override;
    void Spawn();
    void StartTasks(Entity& entity);
    FVector ChoosePosition() const;

    // Each of these routines runs until the entity is gone.
    Routine Patrol(Ref<Entity> entity) const;
    Routine TurnHealthIntoScore(Ref<Entity> entity) const;
    Routine DirectBot(Ref<Entity> entity, AIController* bot) const;
    Routine DirectAutoAttack(Ref<Entity> entity, EntityAutoAttack* attack) const;
    // The first target by priority that is in range; a range of 0 reaches everywhere.
    Entity* FindPriorityTarget(const Entity& entity, FixedNumber range) const;

    Ref<Entity> spawn_;
    std::vector<LevelNode*> spawnPoints_;
    std::vector<LevelNode*> wayPoints_;
    FixedNumber secondsSinceDead_;
    bool canSpawnOnEnable_ = false;  // unless spawnOnInit says so, not by the start of the match
    bool triggeredDeathAction_ = false;
};

}  // namespace grindle
