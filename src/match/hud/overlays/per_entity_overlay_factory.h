#pragma once

#include "foundation/core/live.h"

namespace grindle {

class Container;
class EntityView;
class GameWorld;
class RootUI;
class ScenoObjectPooling;
class WorldView;

// Gives each hero that comes into view what the rules of the level show for heroes.
class PerEntityOverlayFactory : public Live {
  public:
    void Inject(Container& scope);
    void OnInjected();

  private:
    void OnEntityViewAdded(EntityView& view);

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    RootUI* ui_ = nullptr;
    ScenoObjectPooling* goPool_ = nullptr;
};

}  // namespace grindle
