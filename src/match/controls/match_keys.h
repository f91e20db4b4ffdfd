#pragma once

#include "engine/objects/component.h"

namespace grindle {

class ExitLevelConfirmationSignal;
class GameWorld;
class LoadMainMenuSignal;
class NextMatchSignal;
class RootUI;

// The keys that lead out of a match: Escape asks whether to leave, and leaves once the match is
// over; Enter then goes on to the next one.
class MatchKeys : public Component {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    bool KeepsHero() const;

    GameWorld* world_ = nullptr;
    RootUI* ui_ = nullptr;
    ExitLevelConfirmationSignal* exit_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    NextMatchSignal* nextMatch_ = nullptr;
};

}  // namespace grindle
