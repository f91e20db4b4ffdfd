#pragma once

#include "app/signals/scene_signals.h"
#include "foundation/routines/routine.h"
#include "net/match/contract/multiplayer_room.h"
#include "scenekit/commands/signal_command.h"

namespace grindle {

class GameSounds;
class IMultiplayerMatchmaking;
class LoadInputSyncWorldSignal;
class MenuLoader;
class NextMatchHandler;
class RootUI;
class SceneFlow;

// Opens the main menu in place of whatever is shown.
class LoadMainMenuCommand : public SignalCommand<> {
  public:
    void Inject(Container& session);
    void Execute() override;

  private:
    Routine LoadMenu();
    bool MayStayTogether() const;

    Engine* engine_ = nullptr;
    RootUI* ui_ = nullptr;
    GameSounds* sounds_ = nullptr;
    SceneFlow* flow_ = nullptr;
    MenuLoader* menu_ = nullptr;
    IMultiplayerMatchmaking* matchmaking_ = nullptr;
    NextMatchHandler* nextMatch_ = nullptr;
};

// Leads from a match that has ended into the next one.
class NextMatchCommand : public SignalCommand<> {
  public:
    void Inject(Container& session);
    void Execute() override;

  private:
    NextMatchHandler* handler_ = nullptr;
};

// Plays a recorded match as if it was a new one, on this device.
class LoadReplayCommand : public SignalCommand<const SetupPtr&> {
  public:
    void Inject(Container& session);
    void Execute(const SetupPtr& setup) override;

  private:
    Routine Load(SetupPtr setup);

    RootUI* ui_ = nullptr;
    SceneFlow* flow_ = nullptr;
    IMultiplayerMatchmaking* matchmaking_ = nullptr;
    LoadInputSyncWorldSignal* loadWorld_ = nullptr;
};

}  // namespace grindle
