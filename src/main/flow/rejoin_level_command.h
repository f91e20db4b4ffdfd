/*
 * Declares a command that works in two stages: Execute checks and returns, while Join goes on over
 * later frames under the scene flow's control.
 */
#pragma once

#include "app/signals/scene_signals.h"
#include "foundation/routines/routine.h"
#include "scenekit/commands/signal_command.h"

namespace grindle {

class GameConfigHandle;
class IMultiplayerMatchmaking;
class LoadInputSyncWorldSignal;
class NextMatchHandler;
class RootUI;
class SceneFlow;
class UserProfile;

// Takes the player back into the match that his profile remembers.
class RejoinLevelCommand : public SignalCommand<> {
  public:
    void Inject(Container& session);
    void Execute() override;

  private:
    Routine Join();

    // These pointers are null until Inject has run, so Execute must come after it. The command
    // owns none of them.
    GameConfigHandle* gameConfig_ = nullptr;
    RootUI* ui_ = nullptr;
    SceneFlow* flow_ = nullptr;
    IMultiplayerMatchmaking* matchmaking_ = nullptr;
    NextMatchHandler* nextMatch_ = nullptr;
    UserProfile* user_ = nullptr;
    LoadInputSyncWorldSignal* loadWorld_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
};

}  // namespace grindle
