#include "net/match/room/input_sync_server.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "foundation/core/errors.h"
#include "foundation/logging/log_value.h"
#include "foundation/random/qz_random.h"
#include "foundation/time/time_form.h"
#include "net/match/protocol/input_sync_consts.h"

namespace grindle {
namespace {

using Codes = InputSyncConsts;
using std::to_string;
using std::chrono::milliseconds;

int ClampedMs(int64_t value) {
    return static_cast<int>(std::clamp<int64_t>(value, 0, std::numeric_limits<int>::max()));
}
int ClampedMs(SteadyTime::duration time) {
    return ClampedMs(std::chrono::duration_cast<milliseconds>(time).count());
}

}  // namespace

InputSyncServer::InputSyncServer(IServerRoom& room, bool recordHistory, const Clock& clock)
    : room_(room), recordHistory_(recordHistory), clock_(clock) {}

// --- Players

void InputSyncServer::OnJoin(int playerId) {
    if (std::ranges::count(players_, playerId) > 0) return;
    players_.push_back(playerId);
    if (TimelineActive()) QueueEntry(Codes::PLAYER_JOINED_CODE, playerId);
}

void InputSyncServer::OnLeave(int playerId) {
    std::erase(players_, playerId);
    std::erase(stopVotes_, playerId);
    if (TimelineActive()) QueueEntry(Codes::PLAYER_LEFT_CODE, playerId);
    ConsiderEndTimeline();
}

bool InputSyncServer::OnReceive(int senderId, uint8_t code, std::span<const uint8_t> data) {
    if (Codes::IsWithinRpcRange(code)) return true;
    try {
        if (Codes::IsWithinQueueRange(code)) {
            if (TimelineActive()) QueueEntry(code, senderId, data);
        } else if (code == Codes::REQUEST_SYNC_CODE) {
            OnSyncRequest(senderId, FrameSyncRequest::Read(data));
        } else if (code == Codes::REQUEST_STOP) {
            OnStopVote(senderId, StopVote::Read(data));
        }
    } catch (const EndOfStreamError&) {  // his message, not the match of the others, is broken
        room_.LogInfo(">>> Broken message " + to_string(code) + " from " + to_string(senderId));
    }
    return false;
}

void InputSyncServer::OnRoomEndOrEmpty() {
    room_.LogInfo(">>> OnRoomEndOrEmpty. timeLineId: " + to_string(timelineId_) +
                  ", frame: " + to_string(history_.size() + 1));
    emptySince_ = clock_.SteadyNow();
    StopTimer();
}

// --- Frames

void InputSyncServer::StartTimer() {
    if (timerRuns_ || Full()) return;
    const double interval = msPerFrame_ / 1000.0;
    timerRuns_ = true;
    room_.StartRepeatingTimer([this] { OnTimer(); }, interval);
    room_.LogInfo(">>> Start frames timeline id: " + to_string(timelineId_) +
                  ". rate: " + to_string(interval) + "secs (" + to_string(1 / interval) + "fps)");
}

void InputSyncServer::StopTimer() {
    if (std::exchange(timerRuns_, false)) room_.StopRepeatingTimer();
}

void InputSyncServer::OnTimer() {
    if (hideRoomInMsLeft_ > 0) {
        hideRoomInMsLeft_ -= msPerFrame_;
        if (hideRoomInMsLeft_ < 1) room_.SetRoomVisible(false);
    }
    // The next frame starts before this one is sent: what players do in answer belongs there.
    const std::vector<uint8_t> frame = FinishFrame();
    StartNextFrame();
    room_.Send(Codes::SYNC_FRAME_CODE, frame, {});
}

void InputSyncServer::StartNextFrame() {
    ++currentFrame_;
    queued_.ResetPositionAndLength();
    queued_.Write(currentFrame_);
    if (!Full()) return;
    StopTimer();
    room_.EndRoom(Codes::ERROR_MAX_FRAME_REACHED,
                  "Max frames reached (" + to_string(kMaxHistory) + ")");
}

std::vector<uint8_t> InputSyncServer::FinishFrame() {
    std::vector<uint8_t> frame = queued_.GetBytes(0);
    if (recordHistory_) history_.push_back(frame);
    return frame;
}

// Entries are dropped after the last frame, as nothing takes them away any more.
void InputSyncServer::QueueEntry(uint8_t code, int playerId, std::span<const uint8_t> data) {
    if (Full()) return;
    WriteSyncMessage(queued_, code, playerId, data);
}

// --- Timelines

void InputSyncServer::StartTimeline(const FrameSyncRequest& request) {
    msPerFrame_ = std::clamp(request.msPerFrame, kMinMsPerFrame, kMaxMsPerFrame);
    hideRoomInMsLeft_ = int64_t{request.hideRoomInSeconds.value_or(0)} * 1000;
    room_.SetRoomVisible(true);

    // The first id is drawn, so that nobody takes a new room for the one that he was in.
    if (timelineId_ == 0) {
        const auto seed = static_cast<int>(clock_.SteadyNow().time_since_epoch().count());
        timelineId_ = static_cast<uint32_t>(QZRandom(seed).Range(1, 10000));
    }
    ++timelineId_;
    history_.clear();
    stopVotes_.clear();
    minWaitForRestartMs_ = 0;
    emptySince_ = timelineEnded_ = nextAllowedStart_ = {};

    StartTimer();
    StartNextFrame();
    queued_.Write(Codes::TIMELINE_ID_CODE);
    queued_.Write(timelineId_);
    for (int player : players_) QueueEntry(Codes::PLAYER_JOINED_CODE, player);
}

// Frames that a short break has left out come at once, those of a long one only in part: nobody
// played them.
void InputSyncServer::ResumeTimeline() {
    constexpr int kLongestBreakMs = 10000;
    if (emptySince_) {
        int left = std::min(ClampedMs(clock_.SteadyNow() - *emptySince_), kLongestBreakMs);
        room_.LogInfo(">>> Resuming timer, msToFastForward: " + to_string(left));
        for (; left > 0 && !Full(); left -= msPerFrame_) {
            FinishFrame();
            StartNextFrame();
        }
    }
    StartTimer();
}

void InputSyncServer::StopTimeline() {
    timelineEnded_ = clock_.SteadyNow();
    std::string nextStart;
    if (minWaitForRestartMs_ > 0) {
        const milliseconds wait(minWaitForRestartMs_);
        nextAllowedStart_ = *timelineEnded_ + wait;
        nextStart = UtcRoundTripText(clock_.UtcNow() + wait);
    }
    queued_.Write(Codes::STOPPED_CODE);
    const std::vector<uint8_t> frame = FinishFrame();
    StopTimer();
    const int lastFrame = std::exchange(currentFrame_, 0);
    room_.Send(Codes::SYNC_FRAME_CODE, frame, {});
    room_.LogInfo(">>> Stopped timeline: " + to_string(timelineId_) + "@" + to_string(lastFrame) +
                  ". minRestartWaitMs: " + to_string(minWaitForRestartMs_) + ". nextStartTime: " +
                  nextStart + ". activePlayers: " + to_string(players_.size()));
}

void InputSyncServer::ConsiderEndTimeline() {
    const size_t votesNeeded = std::max<size_t>(1, (players_.size() + 1) / 3);  // a rounded third
    if (TimelineActive() && stopVotes_.size() >= votesNeeded) StopTimeline();
}

void InputSyncServer::OnStopVote(int senderId, const StopVote& vote) {
    constexpr int kLongestWaitMs = 180'000;
    room_.LogInfo(">>> OnRequestStopTimeline: " + to_string(vote.timelineId) + " vs " +
                  to_string(timelineId_) +
                  ", minWaitForRestartMs: " + to_string(vote.minWaitForRestartMs));
    if (vote.timelineId != timelineId_) return;
    minWaitForRestartMs_ = std::min(vote.minWaitForRestartMs, kLongestWaitMs);
    if (std::ranges::count(stopVotes_, senderId) == 0) stopVotes_.push_back(senderId);
    ConsiderEndTimeline();
}

// --- History

void InputSyncServer::OnSyncRequest(int senderId, const FrameSyncRequest& request) {
    if (request.timelineId != 0 && request.timelineId != timelineId_) {
        room_.LogInfo(">>> Sync Request, timeline is old " + to_string(request.timelineId) +
                      " vs " + to_string(timelineId_));
        room_.Send(Codes::RESPONSE_SYNC_CODE, SyncAnswer().ToBytes(), senderId);
        return;
    }
    if (!TimelineActive()) {
        if (!nextAllowedStart_ || *nextAllowedStart_ <= clock_.SteadyNow()) StartTimeline(request);
    } else if (!timerRuns_) {
        ResumeTimeline();
    }
    const size_t index = request.fromFrame > 0 ? static_cast<size_t>(request.fromFrame) - 1 : 0;
    room_.LogInfo(">>> Sync Request, fromFrameIndex: " + to_string(index) + " historyCount: " +
                  to_string(history_.size()) + " timelineId: " + to_string(request.timelineId) +
                  " hideRoomInSeconds: " + to_string(request.hideRoomInSeconds.value_or(0)));
    const SyncAnswer answer{static_cast<int>(history_.size()), MsSinceTimelineStart()};
    room_.Send(Codes::RESPONSE_SYNC_CODE, answer.ToBytes(), senderId);
    SendHistory(senderId, index);
}

int InputSyncServer::MsSinceTimelineStart() const {
    int64_t ms = static_cast<int64_t>(history_.size()) * msPerFrame_;
    if (timelineEnded_) ms += ClampedMs(clock_.SteadyNow() - *timelineEnded_);
    return ClampedMs(ms);
}

void InputSyncServer::SendHistory(int playerId, size_t index) {
    BufferIO page;
    while (index < history_.size()) {
        page.WriteSized(history_[index]);
        ++index;
        if (index % kFramesPerHistoryMessage != 0 && index != history_.size()) continue;
        room_.LogInfo(">>> SYNC_HISTORY: num " + to_string(index - 1) +
                      " length: " + to_string(page.EndPosition()));
        room_.Send(Codes::SYNC_HISTORY, page.GetBytes(0), playerId);
        page.ResetPositionAndLength();
    }
}

}  // namespace grindle
