#pragma once

#include <filesystem>
#include <memory>

#include "app/signals/pause_resume_or_restart_signal.h"
#include "foundation/routines/tasklets.h"
#include "foundation/signals/connection.h"
#include "net/match/contract/input_sync_reader_delegate.h"
#include "net/match/contract/input_sync_writer.h"
#include "uikit/transitions/qz_ui_transition.h"

namespace grindle {

class AppPauseResumeRestartDetection;
class Container;
class Engine;
class GameWorld;
class IMultiplayerMatchmaking;
class LoadMainMenuSignal;
class NextMatchHandler;
class MatchResultUploadSignal;
class RootUI;
class SessionTaskletRunner;
class UserProfile;
class WorldIOPlayback;
class WorldScenoHooks;
class WorldSetup;
struct GameFeatures;

// Joins the world of a match with its input: frames go in, what the user does goes out. A recorded
// match is played from its recording instead. The screen is covered while no frames come. In
// development a second world without views gets the same frames; as long as both stay equal, no
// view has touched the simulation.
class LevelRunner : public IInputSyncReaderDelegate {
  public:
    LevelRunner();
    ~LevelRunner() override;
    void Inject(Container& scope);
    void OnInjected();

    // Where the last match is kept, to be seen again; empty: nowhere.
    std::filesystem::path ReplayFile;

    // Covers the match as long as the relay sends nothing. It may keep the connection and never go
    // on, so the player can leave by the cover's button.
    [[nodiscard]] QZUITransitionLockPtr CoverWait() const;

    // Frames that both worlds have played alike, or -1 once they differed.
    int MirroredFrames() const { return mirroredFrames_; }

    void OnMessage(int senderPlayerId, uint8_t code, BufferIO& input) override;
    void OnFrameStart(int frame, std::span<const uint8_t> entries) override;
    void OnFrameMessage(int senderPlayerId, uint8_t code, BufferIO& input) override;
    void OnFrameEnd() override;
    void OnFramesStarted(int msSinceServerStartedFirstFrame) override;
    void OnFramesMissed(int msSinceServerStartedFirstFrame) override;
    void OnFramesCaughtUpToLive() override;
    void OnFramesStopped(int msToNextRound) override;
    void OnFramesPaused() override;
    void OnFramesResumed() override;
    void OnFramesResumeFailed(bool canGotoNextRound) override;

  private:
    void StartFrames();
    Routine LeaveIfGivenUp(std::weak_ptr<const QZUITransitionLock> cover) const;
    bool IsBehind(const WorldIOPlayback& playback) const;
    Routine Play(WorldIOPlayback& playback) const;
    void OnAppPauseOrResume(PauseResumeOrRestart state);
    void OnPreStartUnlocked();
    void TellMatchStarted();
    void StartMirrorWorld();
    void CompareWithMirror();
    void OnWorldEnded();
    enum class Because { WorldEnded, FramesStopped, NoWayBack };
    void MatchIsOver(Because reason);
    bool IsToBeSettled() const;
    void KeepReplay(const std::vector<uint8_t>& result) const;

    GameWorld* world_ = nullptr;
    IMultiplayerMatchmaking* multiplayer_ = nullptr;
    Engine* engine_ = nullptr;
    RootUI* ui_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    ITaskletRunner* tasklets_ = nullptr;
    SessionTaskletRunner* sessionTasklets_ = nullptr;
    PauseResumeOrRestartSignal* pauses_ = nullptr;
    const AppPauseResumeRestartDetection* presence_ = nullptr;  // tells whether the player is away
    std::shared_ptr<void> awake_;
    const GameFeatures* features_ = nullptr;
    Connection paused_;
    IInputSyncWriter* writer_ = nullptr;  // none for a recording
    // What belongs to the signed-in player, if there is one.
    Weak<NextMatchHandler> nextMatch_;
    UserProfile* user_ = nullptr;
    MatchResultUploadSignal* upload_ = nullptr;
    QZUITransitionLockPtr preStartTransition_;
    QZUITransitionLockPtr appPausedTransition_;
    std::unique_ptr<WorldSetup> mirrorSetup_;
    std::unique_ptr<GameWorld> mirror_;
    int mirroredFrames_ = 0;
    int toldNumber_ = 0;  // the user's number when his profile heard that he plays
};

}  // namespace grindle
