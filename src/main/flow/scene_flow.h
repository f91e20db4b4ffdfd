#pragma once

#include "foundation/routines/tasklets.h"

namespace grindle {

class Container;

// The way from one scene to the next. There is one at a time: a newer wish ends the one under way,
// with its search, its covers and whatever else the routine holds.
class SceneFlow {
  public:
    void Inject(Container& session);

    void Go(Routine way);

  private:
    ITaskletRunner* tasklets_ = nullptr;
    TaskletPtr way_;
};

}  // namespace grindle
