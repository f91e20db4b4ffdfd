#pragma once

#include "config/gameplay/level_nodes_actions.h"
#include "foundation/signals/signal.h"
#include "simulation/level/nodes/level_node.h"

namespace grindle {

// A node that changes nothing in the match: the views see it in WorldNodes::TriggeredNode and read
// what to show or play from its template.
template <class T>
class ViewNode : public NodeOf<T, TriggableNode> {
  public:
    using NodeOf<T, TriggableNode>::NodeOf;
    void TriggerNode(const TriggerContext&) override {}
};
using LvlActFullTextUINode = ViewNode<LvlActFullTextUITemplate>;
using LvlActPrototypeMessageNode = ViewNode<LvlActPrototypeMessageTemplate>;
using LvlActSoundNode = ViewNode<LvlActSoundTemplate>;
using LvlActSpeechBubbleNode = ViewNode<LvlActSpeechBubbleTemplate>;

// A dialog, which other nodes close.
class LvlActTextDialogNode : public ViewNode<LvlActTextDialogTemplate> {
  public:
    using ViewNode::ViewNode;
    void Start() override;
    Signal<LvlActTextDialogNode&> RemoveTriggered;

  private:
    void OnRemoveOnTriggered(LevelNode&, const TriggerContext*) { RemoveTriggered.Dispatch(*this); }
};

// An object that the views show. Disabling the node hides it, and only its removal destroys it.
class LvlActSpawnPrototypeNode : public NodeOf<LvlActSpawnPrototypeTemplate, TriggableNode> {
  public:
    using NodeOf::NodeOf;
    void Start() override;
    void TriggerNode(const TriggerContext&) override { Spawn(); }
    void Remove();

    bool HasSpawned() const { return hasSpawned_; }
    bool HasRemoved = false;
    Signal<LvlActSpawnPrototypeNode&> SpawnChanged;

  private:
    void OnEnable() override;
    void OnDisable() override { Despawn(); }
    void OnRemoveOnTriggered(LevelNode&, const TriggerContext*) { Remove(); }
    void Spawn();
    void Despawn();

    bool canSpawnOnEnable_ = false;  // not by the start of the match itself
    bool hasSpawned_ = false;
};

}  // namespace grindle
