#pragma once

#include <functional>

#include "app/signals/scene_signals.h"
#include "net/match/contract/input_sync_writer.h"
#include "scenekit/commands/signal_command.h"
#include "uikit/transitions/qz_ui_transition.h"

namespace grindle {

class AnalyticEventSignal;
class GameConfigHandle;
class GamePerformanceAnalytics;
class GameSounds;
class IMatchPlayer;
class IMultiplayerMatchmaking;
class LevelLoader;
class MetaUi;
class RootUI;
class SceneFlow;
class UserProfile;
class WorldSetup;
struct DataFolder;
struct GameFeatures;

struct LoadInputSyncWorldData {
    SetupPtr DesiredSetupTO;  // what the relay says takes its place
    std::string Tournament;   // that the match counts for, if he has entered it from there
    bool IsRematch = false;
    bool IsRejoin = false;  // whether it is the match that the profile remembers
    // Goes on with a search, should the relay play something else than what was looked for.
    std::function<void()> SearchAgain;
};
class LoadInputSyncWorldSignal : public Signal<const LoadInputSyncWorldData&> {};

// The last step into a match: the relay confirms what is played, and the level is loaded.
class LoadInputSyncWorldCommand : public SignalCommand<const LoadInputSyncWorldData&> {
  public:
    // A relay that keeps the connection but never answers has no match for us.
    static constexpr double kSecondsForHandshake = 30;

    void Inject(Container& session);
    void Execute(const LoadInputSyncWorldData& data) override;

  private:
    // How the handshake has ended. Without a setup the player is not in the match.
    struct Handshake {
        SetupPtr setup;
        IInputSyncWriter::InitFailure failure = IInputSyncWriter::InitFailure::NotReached;
        bool isGivenUp = false;  // the player has enough of waiting
    };
    bool IsWrongMatch(const LoadInputSyncWorldData& data, const Handshake& handshake) const;
    Routine Load(LoadInputSyncWorldData data);
    Routine ShakeHands(std::shared_ptr<Handshake> handshake, QZUITransitionLockPtr cover) const;
    std::shared_ptr<WorldSetup> Prepare(const SetupPtr& record, bool isReplay) const;
    Routine LoadLevel(std::shared_ptr<WorldSetup> setup, bool isRejoin,
                      QZUITransitionLockPtr cover) const;
    void Enter(const WorldSetup& setup, bool isRejoin) const;
    Routine GiveUpRejoin(Handshake handshake) const;
    void TellAndLeave(const char* reason) const;

    GameConfigHandle* gameConfig_ = nullptr;
    Engine* engine_ = nullptr;
    AnalyticEventSignal* analytics_ = nullptr;
    GamePerformanceAnalytics* performance_ = nullptr;
    RootUI* ui_ = nullptr;
    GameSounds* sounds_ = nullptr;
    SceneFlow* flow_ = nullptr;
    IMatchPlayer* player_ = nullptr;
    IMultiplayerMatchmaking* matchmaking_ = nullptr;
    LevelLoader* levels_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    MetaUi* metaUi_ = nullptr;
    UserProfile* user_ = nullptr;
    const GameFeatures* features_ = nullptr;
    const DataFolder* dataFolder_ = nullptr;
};

}  // namespace grindle
