/*
 * Links a scene's nodes to each other and passes firings along. The constructor only copies values
 * from the template; Start then resolves the parent by uid and runs OnEnable if the node begins
 * enabled. TriggerAction sends a context to the named targets through Nodes, then dispatches
 * Triggered for listeners.
 */
#include "simulation/level/nodes/level_node.h"

#include "config/gameplay/entities.h"
#include "simulation/core/world_errors.h"
#include "simulation/entities/entity.h"
#include "simulation/level/nodes/world_nodes.h"

namespace grindle {

LevelNode* LevelNodesContext::FindFromId(int uid) const {
    if (uid < 1) return nullptr;
    for (LevelNode* node : AllNodes) {
        if (node->Uid() == uid) return node;
    }
    return nullptr;
}

// The rotation is in tenths of a degree: 905 becomes 9050 hundredths, which is 90.5 degrees.
LevelNode::LevelNode(const LvlNodeTemplate& node)
    : BaseTemplate(node),
      Position(FVector::FromTwoDecimal(node.x2dp, node.y2dp)),
      Facing(node.rotation1dp == 0
                 ? FVector::FromWhole(0, 1)
                 : FVector::FromDegrees(FixedNumber::FromTwoDecimal(node.rotation1dp * 10))),
      enabled_(node.enabled) {}

void LevelNode::Start() {
    ParentNode = NodesContext->FindFromId(BaseTemplate.parent);
    // Parents are linked one Start at a time, so the node that closes a ring finds itself here. If
    // 5 and 7 name each other and 5 starts first, 7 loses its parent and 5 keeps 7.
    for (const LevelNode* above = ParentNode; above; above = above->ParentNode) {
        if (above != this) continue;
        Logger::Error(WorldErrorCodes::LevelRules, "Level node is its own parent:", Uid());
        ParentNode = nullptr;
        break;
    }
    if (enabled_) OnEnable();
}

void LevelNode::SetEnabled(bool enabled) {
    // The flag changes before the hook runs, and setting the same state again runs no hook.
    if (std::exchange(enabled_, enabled) == enabled) return;
    if (enabled) {
        OnEnable();
    } else {
        OnDisable();
    }
}

void LevelNode::TriggerAction(const LvlOnEventActionTemplate* action,
                              const TriggerContext* context) {
    const TriggerContext own{.Source = this};
    if (action && !action->triggers.empty()) {
        const auto targets = NodesContext->FindFromIds<TriggableNode>(action->triggers);
        if (targets.empty()) return;
        // This context lives on the stack, so a listener must not keep the pointer.
        if (!context) context = &own;
        for (TriggableNode* target : targets) Nodes->Trigger(*target, *context);
    }
    Triggered.Dispatch(*this, context);
}

void LevelNode::TriggerAction(const List<Box<LvlOnEventActionFilterTemplate>>& actions,
                              Entity* entity, const TriggerContext* context) {
    if (!entity) return;
    for (const auto& action : actions) {
        if (!entity->MatchesFilter(action->forWho.Get())) continue;
        TriggerAction(action->action.Get(), context);
        return;
    }
}

}  // namespace grindle
