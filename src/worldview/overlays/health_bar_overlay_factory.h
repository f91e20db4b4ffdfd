#pragma once

#include <functional>

#include "foundation/core/live.h"

namespace grindle {

class Container;
class EntityView;
class GameWorld;
class RootUI;
class ScenoObjectPooling;
class WorldSpaceUI;
class WorldView;
struct UIOverlayConfig;

// Gives each entity that comes into view its health bar, if its class has one.
class HealthBarOverlayFactory : public Live {
  public:
    // Which views get a bar; all, unless somebody says otherwise.
    std::function<bool(const EntityView& view)> ShouldCreateHealthbarHandle;

    void Inject(Container& scope);
    void OnInjected();
    // Makes the bars of all players, before the first of them comes.
    void PrePool();

  private:
    void OnEntityViewAdded(EntityView& view);
    const UIOverlayConfig& Look() const;

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    WorldSpaceUI* worldUi_ = nullptr;
    RootUI* ui_ = nullptr;
    ScenoObjectPooling* goPool_ = nullptr;
};

}  // namespace grindle
