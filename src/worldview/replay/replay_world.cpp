/*
 * A second world is built from a copy of the match's setup and fed with the match's recording, one
 * Tick at a time. Either the thread or whoever got the lock from TryTake moves it. Progress of the
 * match reaches the thread through an atomic that OnPicture sets, and messages come back through
 * buffers that OnPicture empties, so without that call the thread stands still.
 */
#include "worldview/replay/replay_world.h"

#include <chrono>
#include <condition_variable>
#include <utility>

#include "config/root/settings.h"
#include "foundation/core/error_codes.h"
#include "foundation/logging/logger.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_log.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/players_validation.h"
#include "simulation/io/recording.h"
#include "simulation/players/world_players.h"

namespace grindle {

ReplayWorld::ReplayWorld(GameWorld& match) : match_(match), setup_(match.Setup.GetCopy()) {
    setup_->LogHandler = nullptr;
    setup_->LogErrorHandler = [this](const std::string& message) { KeepError(message); };
    setup_->RecordIO = false;
    setup_->StreamingSpectatorInput = &match.FindComponent<WorldIORecorder>()->Recording();
    setup_->Names();  // data loads when it is first asked for, and the thread must not be the first
    world_ = std::make_unique<GameWorld>(*setup_);
    world_->debugName = "Replay";
    WorldComponentsInstaller::AddComponentsTo(*world_);
    playback_ = world_->FindComponent<WorldIOPlayback>();
    auto* validation = match.FindComponent<PlayersValidation>();
    if (validation && match.Setup.Config.Settings &&
        match.Setup.Config.Settings->verboseLoggingForOutOfSync) {
        validation->OnOutOfSync.Add(Bind<&ReplayWorld::OnOutOfSync>(this));
    }
}

ReplayWorld::~ReplayWorld() {
    // The match has to outlive this object, as it is still asked here. The thread is declared last
    // and therefore goes first, before the world and the locks it works with.
    if (auto* validation = match_.FindComponent<PlayersValidation>()) {
        validation->OnOutOfSync.Remove(Bind<&ReplayWorld::OnOutOfSync>(this));
    }
}

ReplayWorld::Hold ReplayWorld::TryTake() {
    // This does not wait: while the thread is catching up the hold is empty, and the caller has to
    // ask again.
    Hold hold(moving_, std::try_to_lock);
    if (hold) wasTaken_ = true;
    if (hold) world_->Players->SetUserNumber(match_.Players->UserNumber());
    return hold;
}

// A world that has thrown is in no state to go on.
bool ReplayWorld::Tick() {
    if (failed_ || world_->HasEnded()) return false;
    // No lock is taken here, so the caller must hold moving_. Comparing frame numbers tells
    // whether the playback really moved on.
    const int frame = world_->Frame();
    try {
        playback_->TickPlayback();
    } catch (const std::exception& error) {
        failed_ = true;
        KeepError(error.what());
    }
    time_ = world_->Time().RawValue;
    return world_->Frame() != frame;
}

// --- The thread

void ReplayWorld::FollowInThread(FixedNumber lag) {
    thread_ = Thread([this, lag](const std::stop_token& stop) { Follow(stop, lag); });
}

void ReplayWorld::Follow(const std::stop_token& stop, FixedNumber lag) {
    constexpr std::chrono::seconds kBetween(1);
    std::mutex sleeping;
    std::condition_variable_any woken;
    while (!stop.stop_requested() && !failed_) {
        CatchUp(stop, lag);
        std::unique_lock lock(sleeping);
        // The predicate is never true, so the wait lasts a full second unless a stop is requested.
        woken.wait_for(lock, stop, kBetween, [] { return false; });
    }
}

void ReplayWorld::CatchUp(const std::stop_token& stop, FixedNumber lag) {
    const std::lock_guard lock(moving_);
    // With the match at 30 s and a lag of 5 s, frames are played until the world's time has passed
    // 25 s.
    const FixedNumber end = FixedNumber::FromRaw(matchTime_) - lag;
    // The flag is cleared only once the world is due to move again, so the line is logged once
    // after a taking and not in every round.
    if (world_->Time() <= end && std::exchange(wasTaken_, false)) {
        Logger::Log("Resuming replay world tick in thread.");
    }
    while (!stop.stop_requested() && world_->Time() <= end && Tick()) {
    }
}

// --- The log

void ReplayWorld::KeepError(const std::string& message) {
    const std::lock_guard lock(logging_);
    if (firstError_.empty()) firstError_ = message;
}
void ReplayWorld::KeepLine(const std::string& message) {
    const std::lock_guard lock(logging_);
    lines_.push_back(message);
}

void ReplayWorld::OnPicture() {
    matchTime_ = match_.Time().RawValue;
    std::string error;
    std::vector<std::string> lines;
    {
        // Swapped out under the lock and logged after it, so that a tick with something to report
        // does not wait for the logger.
        const std::lock_guard lock(logging_);
        error.swap(firstError_);
        lines.swap(lines_);
    }
    if (!error.empty()) {
        Logger::ErrorCh(WorldSetup::CH, ErrorCodes::Engine, "InstantReplay: " + error);
    }
    for (const std::string& line : lines) Logger::LogCh("InstantReplayLog", line);
}

// Both worlds tell their whole state of that frame, to be compared line by line.
void ReplayWorld::OnOutOfSync(int frame) {
    match_.DoFullWorldVerboseLog();
    // Waits for a catch-up that is under way, because the thread's ticks may use the log settings
    // changed below.
    const std::lock_guard lock(moving_);
    if (world_->HasEnded()) return;
    setup_->TurnOnVerboseFor(frame);
    setup_->LogHandler = [this](std::span<const LogValue> pieces) { KeepLine(JoinLog(pieces)); };
}

}  // namespace grindle
