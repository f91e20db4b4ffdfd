#pragma once

#include <memory>
#include <vector>

#include "foundation/signals/fast_signal.h"
#include "simulation/core/component.h"
#include "simulation/level/nodes/level_node.h"

namespace grindle {

class LvlObjectiveNode;

// The scripts of the level: all nodes of its scenes.
class WorldNodes : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "WorldNodes"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;
    void OnComponentsInstalled() override;
    void Tick() override;

    const std::vector<std::unique_ptr<LevelNode>>& AllNodes() const { return nodes_; }
    // Adds a node to the level. Nodes that make others while the match runs place and start them.
    LevelNode& AddNodeTo(LevelNodesContext& context, const LvlNodeTemplate& node);
    template <class T>
    T* FindNodeType() const {
        for (const auto& node : nodes_) {
            if (T* found = dynamic_cast<T*>(node.get())) return found;
        }
        return nullptr;
    }

    // Triggers a node, unless it is disabled.
    void Trigger(TriggableNode& node, const TriggerContext& context);
    // Asked before a node does what may lead back to it: a script without an end has to let go of
    // the frame after so many firings.
    bool MayFire(const LevelNode& node);
    // A player touched a node. Only those that the level shows to be touched react: what a spawned
    // prototype triggers when it goes, and the end of a level that one person plays.
    void OnPlayerInteraction(int nodeUid, int playerId);

    FastSignal<TriggableNode&> TriggeredNode;  // just before it is triggered
    FastSignal<LvlObjectiveNode&> ObjectiveNodeChanged;

  private:
    void AddNodes(const List<Box<LvlNodeTemplate>>& nodes);
    bool MayBeTouched(const LevelNode& node) const;

    std::vector<std::unique_ptr<LevelNode>> nodes_;  // main scene first, in the order of the level
    std::vector<std::unique_ptr<LevelNodesContext>> contexts_;
    int firingsFrame_ = 0;
    int firings_ = 0;  // in that frame
};

// A node for a template; throws for a kind that does not exist.
std::unique_ptr<LevelNode> CreateLevelNode(const LvlNodeTemplate& node);

}  // namespace grindle
