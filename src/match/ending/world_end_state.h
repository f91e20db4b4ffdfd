#pragma once

#include "engine/objects/component.h"

namespace grindle {

class GameWorld;
class LoadMainMenuSignal;
class NextMatchSignal;
class RootUI;
class WorldScenoHooks;
struct ScenoAsset;
struct UIInGameEndingConfig;

// What the player sees when a match has ended: everything nearly stands still, the result is told,
// and the ending screen leads on to the next match. Lessons and replays have none and just end.
class WorldEndState : public Component {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    Routine Start();
    const ScenoAsset* ResultDialog(const UIInGameEndingConfig& config) const;

    GameWorld* world_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    RootUI* ui_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    NextMatchSignal* nextMatch_ = nullptr;
    bool started_ = false;
};

}  // namespace grindle
