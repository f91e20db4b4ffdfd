#pragma once

#include <unordered_map>
#include <vector>

#include "config/gameplay/level_nodes_actions.h"
#include "config/gameplay/level_nodes_shapes.h"
#include "foundation/core/ref.h"
#include "simulation/level/nodes/level_node.h"

namespace grindle {

class EffectGroup;
class ShapeNode;

// Fires when an entity enters one of its areas. An entity that could not fire it when it entered
// has to come again.
class LvlOnEnterAreaNode : public NodeOf<LvlOnEnterAreaTemplate> {
  public:
    using NodeOf::NodeOf;
    void Start() override;
    void Tick() override;

  private:
    std::vector<ShapeNode*> areas_;
    List<int> inside_;  // entities by uid
    List<int> found_;   // of the current frame
};

// Fires each time that an entity has stayed in its area for long enough.
class LvlWithinAreaNode : public NodeOf<LvlWithinAreaTemplate> {
  public:
    using NodeOf::NodeOf;
    void Start() override;
    void Tick() override;

    // Seconds that the entity still has to stay; -1 when it is not there.
    FixedNumber GetTimerForEntity(const Entity& entity) const;
    FixedNumber GetMaxTimer() const;

  private:
    void CountTime(Entity& entity);

    ShapeNode* area_ = nullptr;
    std::unordered_map<int, FixedNumber> doneAt_;  // world time by entity; -1: outside
};

// Heroes have an effect for as long as they are in its areas.
class LvlActAreaEffectNode : public NodeOf<LvlActAreaEffectTemplate> {
  public:
    using NodeOf::NodeOf;
    void Start() override;
    void Tick() override;

  private:
    void OnDisable() override;
    void Give(Entity& entity);
    void TakeAway(const Entity& entity);

    std::vector<ShapeNode*> areas_;
    List<Ref<EffectGroup>> given_;
};

}  // namespace grindle
