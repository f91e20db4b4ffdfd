#pragma once

#include "worldview/overlays/per_entity_overlay_base.h"

namespace grindle {

class EntityFlagsPickedUp;
class GameWorld;
class WorldView;

// Something over the head of whoever carries a flag.
class AbstractFlagOverlay : public PerEntityOverlayBase {
  public:
    void Inject(Container& scope) override;

    // The flag is gone: that is heard, unless nobody plays now.
    void Drop();

  protected:
    void Init() override;
    glm::vec3 GetWorldOffset() const override;
    bool IsPlaying() const;
    // The flags that the hero carries; null while he has not picked up any.
    const EntityFlagsPickedUp* FlagsPickedUp() const;

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
};

}  // namespace grindle
