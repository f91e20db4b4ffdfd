#pragma once

#include "app/signals/scene_signals.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "scenekit/commands/signal_command.h"

namespace grindle {

class AnalyticEventSignal;
class DeviceSettings;
class Engine;
class ErrorHandling;
class GameConfigHandle;
class GamePerformanceAnalytics;
class GameSounds;
class GameUiTransitions;
class IMatchApp;
class IMatchPlayer;
class LoadInputSyncWorldSignal;
class MetaUi;
class NextMatchHandler;
class RootUI;
class SceneFlow;
struct GameFeatures;
struct TutorialTryptic;

// Every way into a match begins here: a room is made, joined or found, and what is played there is
// loaded. Where it leads nowhere, the player is told and stays where he was.
class LoadLevelCommand : public SignalCommand<LoginMode, const GameTypePackage&, const RoomPtr&> {
  public:
    void Inject(Container& session);
    void Execute(LoginMode mode, const GameTypePackage& package, const RoomPtr& room) override;

  private:
    // A way keeps what it was asked for: the next wish may come while it waits.
    struct Wish {
        LoginMode mode = LoginMode::Unset;
        GameTypePackage package;
        RoomPtr room;
        int triesBefore = 0;  // the next one comes after a pause
    };
    bool IsPlayedAlone(const Wish& wish) const;
    Routine Join(Wish wish);
    Routine Explain(const TutorialTryptic& tryptic) const;
    SetupPtr MakeSetup(const Wish& wish) const;
    std::shared_ptr<const MultiplayerRoomResult> AskForRoom(const Wish& wish, SetupPtr setup);
    bool IsNowhere() const;
    void GiveUp() const;
    void Tell(RoomResult result) const;

    Engine* engine_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    DeviceSettings* device_ = nullptr;
    ErrorHandling* errors_ = nullptr;
    AnalyticEventSignal* analytics_ = nullptr;
    GamePerformanceAnalytics* performance_ = nullptr;
    RootUI* ui_ = nullptr;
    GameSounds* sounds_ = nullptr;
    SceneFlow* flow_ = nullptr;
    IMatchApp* app_ = nullptr;
    IMatchPlayer* player_ = nullptr;
    IMultiplayerMatchmaking* matchmaking_ = nullptr;
    LoadInputSyncWorldSignal* loadWorld_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    MetaUi* metaUi_ = nullptr;
    NextMatchHandler* nextMatch_ = nullptr;
    const GameFeatures* features_ = nullptr;
};

}  // namespace grindle
