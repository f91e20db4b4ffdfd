#pragma once

#include "match/hud/level/world_view_play_linked.h"

namespace grindle {

class EntityView;

// Carries what covers the whole screen for the user's hero, and ends with him.
class ScreenEffectsHud : public Component {
  public:
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnUpdate() override;

  private:
    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    Weak<EntityView> view_;
};

}  // namespace grindle
