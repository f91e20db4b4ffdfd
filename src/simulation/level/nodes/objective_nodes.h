#pragma once

#include <vector>

#include "config/gameplay/level_nodes_modes.h"
#include "config/gameplay/level_nodes_shapes.h"
#include "foundation/signals/signal.h"
#include "simulation/entities/entity_objective_interest.h"
#include "simulation/level/nodes/level_node.h"

namespace grindle {

// A line in the user's list of objectives, counted up by triggers. Each participant counts for its
// own user, so nothing in the match may depend on it.
class LvlObjectiveNode : public NodeOf<LvlObjectiveTemplate, TriggableNode> {
  public:
    using NodeOf::NodeOf;
    void TriggerNode(const TriggerContext& context) override;

    const std::string& ObjectiveName() const { return NodeTemplate.objectiveName; }
    const std::string& ObjectiveHint() const { return NodeTemplate.objectiveTip; }
    int TargetCount() const { return NodeTemplate.count; }
    int Count() const { return count_; }
    bool Active() const;
    Signal<LvlObjectiveNode&> Changed;

  private:
    int count_ = 0;
};

// A value that grows for the team whose trigger fired last. Full, it becomes score.
class LvlStoreValueNode : public NodeOf<LvlStoreValueTemplate, TriggableNode> {
  public:
    using NodeOf::NodeOf;
    void Start() override;
    void Tick() override;
    void TriggerNode(const TriggerContext&) override { SetTeamActive(-1); }

    int GetTeamActive() const { return teamActive_; }  // -1: none
    FixedNumber GetPercent() const;
    Signal<> TeamChanged;

  private:
    void OnDisable() override;
    void OnStartTrigger(LevelNode& node, const TriggerContext*);
    void OnStopTrigger(LevelNode&, const TriggerContext*) { SetTeamActive(-1); }
    void SetTeamActive(int team);

    std::vector<LevelNode*> starts_;  // by team
    std::vector<LevelNode*> stops_;
    int teamActive_ = -1;
    FixedNumber value_;
};

// Turns the kills that a hero has collected into score when it fires the right trigger.
class LvlScoreStatNode : public NodeOf<LvlScoreStatTemplate> {
  public:
    using NodeOf::NodeOf;
    void Start() override;
    const std::vector<LevelNode*>& Triggers() const { return triggers_; }

  private:
    void OnDisable() override;
    void OnTriggered(LevelNode&, const TriggerContext* context);

    std::vector<LevelNode*> triggers_;
};

// A place that bots head for while it is enabled.
class LvlAiObjectiveLocationNode : public NodeOf<LvlAiObjectiveLocationTemplate>,
                                   public IEntityObjectiveInterest {
  public:
    using NodeOf::NodeOf;
    FVector Position() const override { return LevelNode::Position; }
    FVector PlaceFor(const Entity& entity) const override;
    FixedNumber ZoneRadius() const override {
        return FixedNumber::FromTwoDecimal(NodeTemplate.radius2dp);
    }
    bool Enabled() const override { return LevelNode::Enabled(); }
    bool IsHighPriorityFor(const Entity& entity) const override;

  private:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace grindle
