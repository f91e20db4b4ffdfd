#pragma once

#include <memory>
#include <vector>

#include "config/gameplay/level_nodes_modes.h"
#include "foundation/core/ref.h"
#include "foundation/routines/routine.h"
#include "simulation/level/nodes/level_node.h"

namespace grindle {

class LvlShapeLineNode;

// Sends entities along the way of their team, wave by wave. Each that arrives scores.
class LvlModesEscortNode : public NodeOf<LvlModesEscortTemplate> {
  public:
    using NodeOf::NodeOf;
    void Start() override;

  private:
    using Wave = std::vector<Ref<Entity>>;
    Routine RunWaves();
    Routine Escort(const LvlModesEscortStep& step, int team, std::shared_ptr<Wave> wave);
    Entity& SpawnFor(WorldPlayer& owner, FVector position) const;

    std::vector<LvlShapeLineNode*> ways_;  // by team
};

}  // namespace grindle
