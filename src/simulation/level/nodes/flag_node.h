#pragma once

#include <optional>
#include <vector>

#include "config/gameplay/level_nodes_modes.h"
#include "foundation/core/ref.h"
#include "foundation/signals/signal.h"
#include "simulation/entities/entity_component.h"
#include "simulation/entities/entity_objective_interest.h"
#include "simulation/level/nodes/flag_passing.h"
#include "simulation/level/nodes/level_node.h"

namespace grindle {

class EffectGroup;
class LvlPickupFlagSpawnNode;
class ShapeNode;

// The flags that a hero carries, in the order it took them.
class EntityFlagsPickedUp : public AbstractEntityComponent {
  public:
    const char* Name() const override { return "EntityFlagsPickedUp"; }
    List<LvlPickupFlagSpawnNode*> FlagNodes;
};

// A flag: it lies in the arena until a hero stands by it for a while, is carried until its carrier
// dies, passes it on or brings it to a drop area of its team, and comes back after a time. A node
// may make further nodes of its own kind, with a flag each.
class LvlPickupFlagSpawnNode : public NodeOf<LvlPickupFlagSpawnTemplate, TriggableNode>,
                               public IEntityObjectiveInterest {
  public:
    explicit LvlPickupFlagSpawnNode(const LvlPickupFlagSpawnTemplate& node);
    void Start() override;
    void Tick() override;
    // Takes the flag from its carrier.
    void TriggerNode(const TriggerContext& context) override;

    Entity* FlagEntity() const;  // while it lies in the arena
    bool IsFlagOnGround() const { return FlagEntity() != nullptr; }
    Entity* CarryingEntity() const;
    FixedNumber DropAreaProgress() const;
    FixedNumber AccmulatedScore() const { return accumulatedScore_; }  // while held; below 1
    const std::vector<ShapeNode*>& TeamFlagDropAreaNodes() const { return dropAreas_; }
    Signal<> Changed;
    Signal<int> Captured;  // by that team

    // The flag's position, whether it lies, is carried or is away.
    FVector Position() const override;
    FixedNumber ZoneRadius() const override;
    bool Enabled() const override { return LevelNode::Enabled(); }
    bool IsHighPriorityFor(const Entity& entity) const override;
    bool HighPriorityForAi = true;

    void OnFlagPassSuccess(Entity& newEntity);
    void OnFlagPassFailed(FVector droppedPos);

  private:
    void OnDisable() override;
    void OnSpawnTrigger(LevelNode&, const TriggerContext*) { SpawnFlagAtNode(); }
    void OnSpawnCloneFlagTrigger(LevelNode&, const TriggerContext*);
    void OnEntityDied(Entity& entity);
    void SpawnClone(FVector position, bool spawnAtStart);

    void SpawnFlagAtNode();
    // Puts a flag at a point, or near one inside something. With an offset, it goes on from there.
    bool SpawnFlagAt(FVector position, std::optional<FVector> offset);
    void MoveFlag(FVector from, FVector offset);
    void GiveFlagTo(Entity& entity);
    void RemoveCapturedFlag();

    void TickCarried();
    void DropOnDeath();
    void TickAbsent();
    void TickLying();
    Entity* FindCandidate() const;
    bool IsFlagInDropArea() const;
    void TickDropArea();
    void LeaveDropArea();
    void AnnounceDrop(int secondsLeft) const;  // 0: it has scored
    void Announce(const LevelRuleMessage& message) const;
    void ScoreDrop();
    void TickClones();

    const LvlPickupFlagSpawnNode* parent_ = nullptr;  // the node that made this one
    bool spawnAtStart_;
    std::vector<ShapeNode*> dropAreas_;

    Ref<Entity> flag_;       // while it lies in the arena
    Ref<Entity> candidate_;  // who is picking it up
    Ref<Entity> carrier_;
    FVector carrierSafePos_;  // the last one before it fell
    Ref<EffectGroup> carrierEffect_;
    Ref<EffectGroup> dropAreaEffect_;
    bool whoCanCaptureActive_ = true;
    FixedNumber timeCapturing_;
    FixedNumber timeRespawning_;
    FixedNumber timeInDropArea_ = FixedNumber::NegativeOne;  // -1: not in one
    FixedNumber timeSinceClone_;
    FixedNumber accumulatedScore_;
    EntityFlagPassing passing_;
};

}  // namespace grindle
