#pragma once

#include "match/hud/level/world_view_play_linked.h"
#include "simulation/entities/entity.h"

namespace grindle {

// Carries what covers the whole screen for the user's hero, and ends with him.
class ScreenEffectsHud : public Component {
  public:
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;
    void OnDestroy() override { trackingEntity_ = nullptr; }

  private:
    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    Ref<Entity> trackingEntity_;
};

}  // namespace grindle
