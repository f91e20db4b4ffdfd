#pragma once

#include "engine/objects/component.h"

namespace grindle {

class ExitLevelConfirmationSignal;
class GameWorld;

// Escape asks whether to leave the match when nothing in front owns the key. Once the match has
// ended the result comes first, and then a screen that has the keys (RoundEndingScreen).
class MatchKeys : public Component {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    GameWorld* world_ = nullptr;
    ExitLevelConfirmationSignal* exit_ = nullptr;
};

}  // namespace grindle
