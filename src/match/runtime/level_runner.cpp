#include "match/runtime/level_runner.h"

#include <cmath>

#include "config/gameplay/level_rules.h"
#include "config/transfer/match.h"
#include "engine/container/container.h"
#include "foundation/files/write_file_safely.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/recording.h"
#include "simulation/io/world_io.h"

namespace grindle {
namespace {
constexpr const char* kChannel = WorldSetup::CH;
}

LevelRunner::LevelRunner() = default;

LevelRunner::~LevelRunner() {
    if (multiplayer_) multiplayer_->FrameSync()->Stop();
}

void LevelRunner::Inject(Container& scope) {
    scope.Get(world_, multiplayer_);
}

void LevelRunner::OnInjected() {
    world_->Ended.Add(Bind<&LevelRunner::OnWorldEnded>(this));
    IInputSyncWriter& writer = *multiplayer_->FrameSync();
    world_->IO->SendHandler = [&writer](uint8_t code, std::vector<uint8_t> message, bool reliable) {
        writer.Send(code, std::move(message), reliable);
    };
    world_->IO->QueueHandler = [&writer](uint8_t code, std::vector<uint8_t> message,
                                         bool reliable) {
        writer.Queue(code, std::move(message), reliable);
    };
    if (world_->Setup.DevMode()) StartMirrorWorld();
    const float seconds = world_->SecondsPerFrame().FloatValue();
    writer.StartFrameSync(*this, static_cast<int>(std::lround(seconds * 1000)),
                          world_->Setup.Ruleset.hideRoomTimeSeconds);
}

// --- Frames

void LevelRunner::OnMessage(int sender, uint8_t code, BufferIO& input) {
    BufferIO again = input;
    world_->IO->OnMessage(sender, code, input);
    if (mirror_) mirror_->IO->OnMessage(sender, code, again);
}

void LevelRunner::OnFrameStart(int frame, std::span<const uint8_t> entries) {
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
    if (!mirror_) return;
    mirror_->IO->OnFrameEnd();
    CompareWithMirror();
}

void LevelRunner::OnFramesStarted(int msSinceServerStartedFirstFrame) {
    Logger::InfoCh(kChannel, "OnFramesStarted msSinceServerStartedFirstFrame:",
                   msSinceServerStartedFirstFrame);
    framesStarted_ = true;
}

void LevelRunner::OnFramesCaughtUpToLive() {
    Logger::InfoCh(kChannel, "OnFramesCaughtUpToLive() world.Frame:", world_->Frame());
    world_->IO->OnFramesCaughtUpToLive();
}

void LevelRunner::OnFramesStopped(int) {
    if (world_->HasEnded()) return SaveReplay();
    Logger::WarnCh(kChannel, "Received OnFramesStopped() @ world.Frame:", world_->Frame(),
                   "but world has not ended yet. Out of sync?");
    world_->End();
}

void LevelRunner::OnFramesPaused() {
    world_->IO->SetFramesPaused(true);
}
void LevelRunner::OnFramesResumed() {
    world_->IO->SetFramesPaused(false);
}
void LevelRunner::OnFramesResumeFailed(bool) {
    multiplayer_->FrameSync()->Stop();
    world_->End();
}

void LevelRunner::OnWorldEnded() {
    multiplayer_->FrameSync()->StopFrames(world_->EndResult()->ToBytes(), 0);
}

// The setup with everything that was played.
void LevelRunner::SaveReplay() const {
    const auto* recorder = world_->FindComponent<WorldIORecorder>();
    if (!recorder || ReplayFile.empty()) return;
    WorldSetupTO replay = world_->Setup.SetupTO;
    replay.recording = recorder->Recording().GetBytes(0);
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
    Logger::ErrorCh(kChannel, 6, "Out of sync against mirror world detected @ frame",
                    world_->Frame());
    mirroredFrames_ = -1;
    mirror_ = nullptr;
}

}  // namespace grindle
