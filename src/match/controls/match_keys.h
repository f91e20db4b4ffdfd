#pragma once

#include "engine/objects/component.h"

namespace grindle {

class ExitLevelConfirmationSignal;
class GameWorld;
class LoadMainMenuSignal;
class NextMatchSignal;

// The keys that lead out of a match when nothing in front of it owns them: Escape asks whether to
// leave, and leaves once the match is over; Enter then goes on to the next one.
class MatchKeys : public Component {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    GameWorld* world_ = nullptr;
    ExitLevelConfirmationSignal* exit_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    NextMatchSignal* nextMatch_ = nullptr;
};

}  // namespace grindle
