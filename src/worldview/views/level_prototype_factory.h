#pragma once

#include <vector>

#include "foundation/core/live.h"
#include "scenekit/pools/pooled_reference.h"

namespace grindle {

class Container;
class GameAssetLoader;
class GameWorld;
class ScenoObjectPooling;
class WorldView;

// Something of a level that has to look at the world each time it is shown.
class IPostInjectUpdate {
  public:
    virtual ~IPostInjectUpdate() = default;
    virtual void PostInjectUpdate() = 0;
};

// Puts the things that a level lists into its arena for as long as the world is seen. Each scope
// that shows a world has its own, so they are there in a replay, too, and show what happens there.
class LevelPrototypeFactory : public Live {
  public:
    void Inject(Container& scope);
    void OnInjected();

  private:
    void OnPlayingChanged(bool playing);
    void CreatePrototypes();
    void ClearPrototypes();

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    std::vector<PooledReference> levelPrototypes_;
};

}  // namespace grindle
