#pragma once

#include <vector>

#include "config/gameplay/level_nodes.h"
#include "config/gameplay/level_nodes_triggers.h"
#include "foundation/math/fvector.h"
#include "foundation/signals/signal.h"
#include "simulation/core/component.h"

namespace grindle {

class Entity;
class LevelNode;
class Shape;
class WorldNodes;
class WorldPlayer;

// What one firing carries from node to node.
struct TriggerContext {
    int TriggeredPlayerId = 0;  // whose entity or input it was; 0: nobody's
    LevelNode* Source = nullptr;
};

// The nodes of one scene. Nodes name each other by uid, and only within their scene.
class LevelNodesContext {
  public:
    LevelNode* FindFromId(int uid) const;  // uids begin with 1
    template <class T>
    T* FindFromId(int uid) const {
        return dynamic_cast<T*>(FindFromId(uid));
    }
    // The nodes with these ids; ids that name no T are left out.
    template <class T>
    std::vector<T*> FindFromIds(const List<int>& uids) const {
        std::vector<T*> found;
        for (int uid : uids) {
            if (T* node = FindFromId<T>(uid)) found.push_back(node);
        }
        return found;
    }

    std::vector<LevelNode*> AllNodes;
};

// A part of a level's script: a place, something that fires when something happens, or something
// that is done when it is triggered.
class LevelNode : public AbstractComponent {
  public:
    explicit LevelNode(const LvlNodeTemplate& node);

    const LvlNodeTemplate& BaseTemplate;
    int Uid() const { return BaseTemplate.uid; }
    const std::string& Name() const { return BaseTemplate.name; }
    FVector Position;
    FVector Facing;
    LevelNode* ParentNode = nullptr;
    LevelNodesContext* NodesContext = nullptr;
    WorldNodes* Nodes = nullptr;

    bool Enabled() const { return enabled_; }
    void SetEnabled(bool enabled);

    // Called once, when all components of the world are there. Overrides call this one.
    virtual void Start();
    // Called in every frame while the node is enabled.
    virtual void Tick() {}

    // Dispatched when this node has fired; the context may be null.
    Signal<LevelNode&, const TriggerContext*> Triggered;

  protected:
    virtual void OnEnable() {}
    virtual void OnDisable() {}

    // Triggers the nodes that the action names. When it names some but none of them is there,
    // nothing fires at all.
    void TriggerAction(const LvlOnEventActionTemplate* action, const TriggerContext* context);
    // Triggers the first action whose filter the entity passes.
    void TriggerAction(const List<Box<LvlOnEventActionFilterTemplate>>& actions, Entity* entity,
                       const TriggerContext* context);

  private:
    bool enabled_;
};

// A node that others can trigger by its uid.
class TriggableNode : public LevelNode {
  public:
    using LevelNode::LevelNode;
    virtual void TriggerNode(const TriggerContext& context) = 0;
};

// The base of a node that is made for templates of type T.
template <class T, class Base = LevelNode>
class NodeOf : public Base {
  public:
    explicit NodeOf(const T& node) : Base(node), NodeTemplate(node) {}
    const T& NodeTemplate;
};

}  // namespace grindle
