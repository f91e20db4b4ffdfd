#include "match/runtime/level_runner.h"

#include <cmath>

#include "app/features/game_features.h"
#include "app/scopes/scopes.h"
#include "app/signals/scene_signals.h"
#include "app/watchers/app_pause_resume_restart_detection.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/transfer/match.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/services/device.h"
#include "foundation/core/error_codes.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/text/qz_lang.h"
#include "foundation/time/intervals.h"
#include "gameui/root/root_ui.h"
#include "match/runtime/next_match_handler.h"
#include "meta/match/player_active_match.h"
#include "meta/profile/user_profile.h"
#include "meta/services/uploads.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/recording.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_players_respawner.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {
constexpr const char* kChannel = WorldSetup::CH;

// Finds out how the match has ended, which the menu tells.
Routine SettleAndLeave(UserProfile* user, LoadMainMenuSignal* leave, QZUITransitionLockPtr) {
    co_await user->Profile.ActiveMatch.OnRejoinFailedTask();
    leave->Dispatch();
}

}  // namespace

LevelRunner::LevelRunner() = default;

LevelRunner::~LevelRunner() {
    if (!writer_) return;
    // Players who wait for the next match still talk to each other.
    if (nextMatch_ && nextMatch_->GetTimeLeftToNextMatch().count() > 0) return;
    writer_->StopRoomForPotentialNextLevel();
}

void LevelRunner::Inject(Container& scope) {
    scope.Get(world_, multiplayer_, engine_, ui_, hooks_, tasklets_, mainMenu_, sessionTasklets_,
              pauses_);
    scope.Find(user_, upload_);
    presence_ = scope.Find<AppPauseResumeRestartDetection>();
    awake_ = scope.Get<Device>().KeepAwake();
    features_ = &scope.Get<GameFeatures>();
    nextMatch_ = scope.Find<NextMatchHandler>();
}

void LevelRunner::OnInjected() {
    if (auto* respawner = world_->FindComponent<LevelPlayersRespawner>()) {
        respawner->PreStartUnlocked.Add(Bind<&LevelRunner::OnPreStartUnlocked>(this));
    }
    if (world_->Setup.DevMode()) StartMirrorWorld();
    if (world_->Setup.HasRecording()) {
        tasklets_->StartTasklet(Play(*world_->FindComponent<WorldIOPlayback>()));
    } else {
        StartFrames();
    }
}

void LevelRunner::StartFrames() {
    writer_ = multiplayer_->FrameSync();
    preStartTransition_ = CoverWait();
    paused_ = Connection(*pauses_, Bind<&LevelRunner::OnAppPauseOrResume>(this));
    world_->Ended.Add(Bind<&LevelRunner::OnWorldEnded>(this));
    world_->IO->SendHandler = [this](uint8_t code, std::vector<uint8_t> message, bool reliable) {
        writer_->Send(code, std::move(message), reliable);
    };
    world_->IO->QueueHandler = [this](uint8_t code, std::vector<uint8_t> message, bool reliable) {
        writer_->Queue(code, std::move(message), reliable);
    };
    world_->IO->DebugBloatDataBy = features_->Instance.Multiplayer_BloatDataBy;
    const float seconds = world_->SecondsPerFrame().FloatValue();
    writer_->StartFrameSync(*this, static_cast<int>(std::lround(seconds * 1000)),
                            world_->Setup.Ruleset.hideRoomTimeSeconds);
    // The player may have gone while the level was loading.
    if (presence_ && presence_->IsAway()) OnAppPauseOrResume(PauseResumeOrRestart::Paused);
}

QZUITransitionLockPtr LevelRunner::CoverWait() const {
    QZUITransitionLockPtr cover = ui_->Transitions().Show();
    const IInputSyncWriter* writer = multiplayer_->FrameSync();
    cover->mayBeGivenUp = writer && !writer->OfflineMode();
    if (cover->mayBeGivenUp) tasklets_->StartTasklet(LeaveIfGivenUp(cover));
    return cover;
}

// The match in which the player has been may go on without him.
Routine LevelRunner::LeaveIfGivenUp(std::weak_ptr<const QZUITransitionLock> cover) const {
    const auto isGivenUp = [&cover] {
        const auto held = cover.lock();
        return held && held->IsGivenUp();
    };
    while (!cover.expired() && !isGivenUp()) co_await NextFrame{};
    if (cover.expired()) co_return;
    if (user_ && writer_ && user_->Profile.ActiveMatch.IsIn(writer_->UniqueRoomId())) {
        user_->Profile.ActiveMatch.KeepMatch("");
    }
    mainMenu_->Dispatch();
}

// Whether a match that goes on was held up on its way to who watches it. Its frames come in pieces,
// and not on the dot, so a few always wait.
bool LevelRunner::IsBehind(const WorldIOPlayback& playback) const {
    constexpr int kUsual = 45;
    const IInputSyncWriter* writer = multiplayer_->FrameSync();
    return world_->Setup.StreamingSpectatorInput && writer && writer->IsWatchedLive() &&
           playback.FramesBehind() > kUsual;
}

// Nobody has to wait for a match that he only wants to watch: it may never begin.
Routine LevelRunner::Play(WorldIOPlayback& playback) const {
    constexpr int kMostAtOnce = 30;
    QZUITransitionLockPtr wait = world_->Setup.StreamingSpectatorInput ? CoverWait() : nullptr;
    Intervals frames(world_->SecondsPerFrame().DoubleValue());
    while (!world_->HasEnded()) {
        co_await NextFrame{};
        const double passed = engine_->time.delta * (IsBehind(playback) ? 2 : 1);
        for (int due = frames.Take(passed, kMostAtOnce); due > 0; --due) playback.TickPlayback();
        if (world_->IO->CaughtUpToLive()) wait = nullptr;
        if (playback.IsOver() && !world_->HasEnded()) world_->End();
    }
}

void LevelRunner::OnAppPauseOrResume(PauseResumeOrRestart state) {
    if (state == PauseResumeOrRestart::Restarting) return;
    const bool paused = state == PauseResumeOrRestart::Paused;
    writer_->SetPaused(paused);
    if (!paused) ui_->Transitions().SetText(QZLang::Tran("hud-resuming"));
}

// The music of the arena begins when the heroes may go.
void LevelRunner::OnPreStartUnlocked() {
    const LevelSceneTemplate* scene = world_->Setup.Level.scene();
    if (!scene || scene->matchMusic.empty()) return;
    engine_->audio.Post(
        {.event = "Music", .action = AudioAction::SetSwitch, .item = scene->matchMusic});
}

// --- Frames

void LevelRunner::OnMessage(int sender, uint8_t code, BufferIO& input) {
    BufferIO again = input;
    world_->IO->OnMessage(sender, code, input);
    if (mirror_) mirror_->IO->OnMessage(sender, code, again);
}

void LevelRunner::OnFrameStart(int frame, std::span<const uint8_t> entries) {
    world_->Players->SetUserNumber(writer_->UserId());
    world_->IO->OnFrameStart(frame, entries);
    if (mirror_) mirror_->IO->OnFrameStart(frame, entries);
}

void LevelRunner::OnFrameMessage(int sender, uint8_t code, BufferIO& input) {
    BufferIO again = input;
    world_->IO->OnFrameMessage(sender, code, input);
    if (mirror_) mirror_->IO->OnFrameMessage(sender, code, again);
}

void LevelRunner::OnFrameEnd() {
    world_->IO->OnFrameEnd();
    TellMatchStarted();
    if (!mirror_) return;
    mirror_->IO->OnFrameEnd();
    CompareWithMirror();
}

void LevelRunner::OnFramesStarted(int msSinceServerStartedFirstFrame) {
    Logger::InfoCh(kChannel, "OnFramesStarted msSinceServerStartedFirstFrame:",
                   msSinceServerStartedFirstFrame);
    preStartTransition_ = nullptr;
    OnFramesMissed(msSinceServerStartedFirstFrame);
}

// The profile hears of a match once the player has a place: who gets none has not played, and pays
// for nothing. It hears again when he gets another number, as the way back is another one then.
void LevelRunner::TellMatchStarted() {
    const WorldPlayers& players = *world_->Players;
    if (!user_ || world_->HasEnded() || players.UserTeam() == 0 || !players.IsUserIn()) return;
    if (std::exchange(toldNumber_, players.UserNumber()) == players.UserNumber()) return;
    const MatchJoinInfoTO* wayBack = writer_->OfflineMode() ? nullptr : writer_->JoinInfo();
    user_->Profile.TellMatchStarted(world_->Setup.SetupTO, wayBack);
}

void LevelRunner::OnFramesMissed(int msSinceServerStartedFirstFrame) {
    hooks_->ServerStartTimeOffset = FixedNumber::FromThreeDecimal(msSinceServerStartedFirstFrame);
}

void LevelRunner::OnFramesCaughtUpToLive() {
    Logger::InfoCh(kChannel, "OnFramesCaughtUpToLive() world.Frame:", world_->Frame());
    world_->IO->OnFramesCaughtUpToLive();
    OnFramesResumed();  // for who was away before the first frame came
}

void LevelRunner::OnFramesPaused() {
    // Who was away before the first frame came waits for one thing only.
    if (!appPausedTransition_) {
        appPausedTransition_ = preStartTransition_ ? preStartTransition_ : CoverWait();
    }
    world_->IO->SetFramesPaused(true);
}
void LevelRunner::OnFramesResumed() {
    appPausedTransition_ = nullptr;
    world_->IO->SetFramesPaused(false);
}

// --- The end

void LevelRunner::OnWorldEnded() {
    MatchIsOver(Because::WorldEnded);
}
void LevelRunner::OnFramesStopped(int msToNextRound) {
    if (msToNextRound >= 0) hooks_->WorldEndWaitTimeMsFromServerMs = msToNextRound;
    MatchIsOver(Because::FramesStopped);
}
void LevelRunner::OnFramesResumeFailed(bool canGotoNextRound) {
    writer_->Stop();
    if (canGotoNextRound && nextMatch_) return nextMatch_->GotoNextLevelNow();
    MatchIsOver(Because::NoWayBack);
}

// Whether the profile knows this match. One that was kept is an earlier one, or he has not come
// back yet.
bool LevelRunner::IsToBeSettled() const {
    return user_ && user_->Profile.ActiveMatch.MatchJoinInfo() &&
           !user_->Profile.ActiveMatch.IsKept();
}

// At the end of a match nobody waits behind a cover any more. A result is only what the world has
// played to its end: who cannot come back has none, or leaving while ahead would pay.
void LevelRunner::MatchIsOver(Because reason) {
    preStartTransition_ = nullptr;
    appPausedTransition_ = nullptr;
    if (world_->HasEnded()) world_->IO->SetFramesPaused(false);
    if (reason == Because::WorldEnded) {
        const std::vector<uint8_t> result = world_->EndResult()->ToBytes();
        KeepReplay(result);
        // The next match may begin as soon as the first players have seen the result.
        constexpr FixedNumber kHeadStart = FixedNumber::FromInt(5);
        const FixedNumber wait =
            hooks_->GetSecondsToWaitTillNextRoundConsideringServerTime() - kHeadStart;
        const int ms = std::max(0, (wait * 1000).IntValue());
        if (nextMatch_) nextMatch_->TrySetMsToStartNextMatch(ms);
        writer_->StopFrames(result, ms);
    } else if (world_->HasEnded()) {
        Logger::InfoCh(kChannel, "No more frames @ world.Frame:", world_->Frame());
    } else if (reason == Because::FramesStopped) {
        Logger::WarnCh(kChannel, "Received OnFramesStopped() @ world.Frame:", world_->Frame(),
                       "but world has not ended yet. Out of sync?");
        world_->End();
    } else if (IsToBeSettled()) {
        sessionTasklets_->StartTasklet(SettleAndLeave(user_, mainMenu_, ui_->Transitions().Show()));
    } else {
        ui_->Transitions().ReleaseAllLocks();  // those of others, too, or nobody sees the dialog
        ui_->ShowDialog(QZLang::Tran("match-lost"), QZLang::Tran("match-goes-on"),
                        QZLang::Tran("button-leave"), [leave = mainMenu_] { leave->Dispatch(); });
    }
}

// A replay is the setup with everything that was played. One that somebody has flooded is not worth
// everybody's line and picture: the service then gets only how it ended.
void LevelRunner::KeepReplay(const std::vector<uint8_t>& result) const {
    // Matches of people make half a megabyte at most. A replay travels as text, which is a third
    // longer.
    constexpr int kLongestUpload = 700'000;
    const auto* recorder = world_->FindComponent<WorldIORecorder>();
    if (!recorder || world_->Setup.HasRecording()) return;
    const ByteLog& recording = recorder->Recording();
    WorldSetupTO replay = world_->Setup.SetupTO;
    if (upload_ && writer_->Connected() && !writer_->OfflineMode()) {
        if (recording.Length() <= kLongestUpload) replay.recording = recording.GetBytes(0);
        upload_->Dispatch({user_->Profile.Varnel(), writer_->UniqueRoomId(), replay, result});
    }
    if (ReplayFile.empty()) return;
    replay.recording = recording.GetBytes(0);
    try {
        WriteFileSafely(ReplayFile, replay.ToBytes());
    } catch (const FileError& error) {
        Logger::WarnCh(kChannel, "The replay could not be saved:", error);
    }
}

// --- The mirror

void LevelRunner::StartMirrorWorld() {
    mirrorSetup_ = world_->Setup.GetCopy();
    mirrorSetup_->RecordIO = false;
    mirrorSetup_->UserVarnel.clear();
    mirrorSetup_->LogHandler = nullptr;
    mirror_ = std::make_unique<GameWorld>(*mirrorSetup_);
    mirror_->debugName = "MirrorWorld";
    WorldComponentsInstaller::AddComponentsTo(*mirror_);
}

void LevelRunner::CompareWithMirror() {
    if (world_->GetStateHashCode() == mirror_->GetStateHashCode()) {
        ++mirroredFrames_;
        return;
    }
    const WorldPlayer* user = world_->Players->User();
    const std::string found =
        "Out of sync against mirror world detected @ frame " + std::to_string(world_->Frame());
    if (user && user->UsedCheat) {
        Logger::WarnCh(kChannel, found, "BUT user used cheat so ignoring this.");
    } else {
        Logger::ErrorCh(kChannel, ErrorCodes::Engine, found);
    }
    mirroredFrames_ = -1;
    mirror_ = nullptr;
}

}  // namespace grindle
