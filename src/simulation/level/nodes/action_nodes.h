#pragma once

#include <string>
#include <utility>
#include <vector>

#include "config/gameplay/level_nodes_actions.h"
#include "foundation/core/ref.h"
#include "foundation/routines/routine.h"
#include "simulation/level/nodes/level_node.h"

namespace grindle {

class EffectGroup;

// Reports to analytics.
class LvlActAnalyticNode : public NodeOf<LvlActAnalyticTemplate, TriggableNode> {
  public:
    using NodeOf::NodeOf;
    void TriggerNode(const TriggerContext& context) override;

    using Parameters = std::vector<std::pair<std::string, std::string>>;
    static Parameters PopulateDictionary(const LvlActAnalyticTemplate& event,
                                         const std::string& fallbackTutorialFlowName);
};

// Counts how often it was triggered, and triggers others by the count.
class LvlActCounterNode : public NodeOf<LvlActCounterTemplate, TriggableNode> {
  public:
    using NodeOf::NodeOf;
    void TriggerNode(const TriggerContext& context) override;

  private:
    int count_ = 0;
};

// Switches other nodes on and off.
class LvlActEnableDisableNode : public NodeOf<LvlActEnableDisableNodeTemplate, TriggableNode> {
  public:
    using NodeOf::NodeOf;
    void TriggerNode(const TriggerContext& context) override;
};

class LvlActEndLevelNode : public NodeOf<LvlActEndLevelTemplate, TriggableNode> {
  public:
    using NodeOf::NodeOf;
    void TriggerNode(const TriggerContext& context) override;
};

class LvlActResetLevelNode : public NodeOf<LvlActResetLevelTemplate, TriggableNode> {
  public:
    using NodeOf::NodeOf;
    void TriggerNode(const TriggerContext& context) override;
};

class LvlActTeamScoreNode : public NodeOf<LvlActTeamScoreTemplate, TriggableNode> {
  public:
    using NodeOf::NodeOf;
    void TriggerNode(const TriggerContext& context) override;
};

// Triggers others later, once, a number of times, or until it is disabled.
class LvlActWaitNode : public NodeOf<LvlActWaitTemplate, TriggableNode> {
  public:
    using NodeOf::NodeOf;
    void TriggerNode(const TriggerContext& context) override;

  private:
    Routine WaitAndTrigger();
    Routine WaitAndTriggerEach();
    int waiting_ = 0;
};

// Gives an effect to everybody whom it means, wherever they are.
class LvlActGiveEffectNode : public NodeOf<LvlActGiveEffectTemplate, TriggableNode> {
  public:
    using NodeOf::NodeOf;
    void TriggerNode(const TriggerContext& context) override;

  private:
    void OnEnable() override;
    void OnDisable() override;
    void OnRemoveOnTriggered(LevelNode&, const TriggerContext*);

    List<Ref<EffectGroup>> given_;  // while something can take them away
};

}  // namespace grindle
