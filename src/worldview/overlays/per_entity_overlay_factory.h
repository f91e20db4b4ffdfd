#pragma once

#include <vector>

#include "engine/objects/component.h"

namespace grindle {

class Container;
class EntityView;
class GameWorld;
class RootUI;
class ScenoObjectPooling;
class WorldView;

// Gives each hero that comes into view what the rules of the level show for heroes. Who only looks
// on sees nothing of it.
class PerEntityOverlayFactory : public Component {
  public:
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;

  private:
    void OnEntityViewAdded(EntityView& view);

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    RootUI* ui_ = nullptr;
    ScenoObjectPooling* goPool_ = nullptr;
    std::vector<int> without_;  // heroes who came into view while the user had no team
};

}  // namespace grindle
