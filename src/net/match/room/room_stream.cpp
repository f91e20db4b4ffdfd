#include "net/match/room/room_stream.h"

#include <utility>

#include "foundation/logging/logger.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/protocol/multiplayer_log.h"
#include "net/match/protocol/play_frame.h"

namespace grindle {
namespace {

using Codes = InputSyncConsts;

}  // namespace

void RoomStream::Start(IInputSyncReaderDelegate& reader) {
    StopSilently();
    timelineId_ = 0;
    reader_ = &reader;
}

void RoomStream::StopSilently() {
    reader_ = {};
    syncedFrame_ = -1;
    framesInHistory_ = -1;
    resuming_ = false;
    waiting_.clear();
}

void RoomStream::Stop() {
    const Weak<IInputSyncReaderDelegate> reader = reader_;
    StopSilently();
    if (reader) reader->OnFramesStopped(-1);
}

void RoomStream::Receive(uint8_t code, int sender, std::span<const uint8_t> data) {
    if (!reader_) return offStream_.Dispatch(code, sender, data);
    if (Codes::IsWithinRpcRange(code)) {
        BufferIO input(data);
        return reader_->OnMessage(sender, code, input);
    }
    if (sender != 0) {  // only the room itself speaks about the match
        Logger::WarnCh(kMultiplayerLog, "Player", sender, "sends what is the room's:", code);
        return;
    }
    if (code == Codes::RESPONSE_SYNC_CODE) {
        if (const auto answer = TryRead<SyncAnswer>(data)) OnSyncAnswer(*answer);
    } else if (code == Codes::SYNC_HISTORY) {
        if (auto page = TryRead<RoomHistoryPage>(data)) OnHistory(std::move(*page));
    } else if (code == Codes::SYNC_FRAME_CODE) {
        if (auto frame = TryRead<RoomFrame>(data)) OnFrame(std::move(*frame));
    } else {
        Logger::WarnCh(kMultiplayerLog, "Not expecting event code:", code, "from:", sender);
    }
}

void RoomStream::OnSyncAnswer(const SyncAnswer& answer) {
    Logger::InfoCh(kMultiplayerLog, "Sync response, framesInHistory:", answer.framesInHistory,
                   "syncedFrame:", syncedFrame_);
    framesInHistory_ = answer.framesInHistory;
    if (framesInHistory_ >= 1) {
        app_.ShowProgress("match-catching-up");
    } else if (syncedFrame_ >= 1) {
        Logger::WarnCh(kMultiplayerLog, "Resume failed server is now in different timeline.");
        return reader_->OnFramesResumeFailed(false);
    }
    const int msSinceStart = answer.msSinceTimelineStart.value_or(0);
    if (syncedFrame_ >= 0) return reader_->OnFramesMissed(msSinceStart);
    syncedFrame_ = 0;
    reader_->OnFramesStarted(msSinceStart);
    ApplyInOrder();
}

void RoomStream::OnHistory(RoomHistoryPage page) {
    if (syncedFrame_ < 0) {
        Logger::WarnCh(kMultiplayerLog,
                       "Received sync history when not expected. We are going to assume the game "
                       "ended during the sync history but server is still giving all the frames "
                       "after.");
        return;
    }
    for (RoomFrame& frame : page.frames) {
        if (reader_) OnFrame(std::move(frame));
    }
    Logger::InfoCh(kMultiplayerLog, "Synced", page.frames.size(),
                   "frames from history, syncedFrame up to:", syncedFrame_);
}

void RoomStream::OnFrame(RoomFrame frame) {
    if (frame.number <= syncedFrame_) return;
    RoomFrame& waiting = waiting_[frame.number];
    if (waiting.number != 0 && waiting.entries.size() != frame.entries.size()) {
        Logger::ErrorCh(kMultiplayerLog, ErrorCodes::MultiplayerComms,
                        "Received queued frame but the length is not the same length.",
                        waiting.entries.size(), "VS", frame.entries.size());
    }
    waiting = std::move(frame);
    ApplyInOrder();
}

void RoomStream::ApplyInOrder() {
    // Frames wait until the room has said which ones it has.
    while (reader_ && syncedFrame_ >= 0) {
        auto next = waiting_.extract(syncedFrame_ + 1);
        if (!next) return;
        Apply(next.mapped());
    }
}

void RoomStream::Apply(RoomFrame& frame) {
    syncedFrame_ = frame.number;
    if (frame.timelineId) {
        timelineId_ = *frame.timelineId;
        Logger::InfoCh(kMultiplayerLog, "Input sync: framesTimeLineId:", timelineId_);
    }
    if (frame.number == 1 && framesInHistory_ == 0) reader_->OnFramesCaughtUpToLive();
    PlayFrame(reader_, frame.number, frame.entries, frame.messages);
    if (!reader_) return;
    OnApplied(frame.number);
    if (frame.stops) Stop();
}

void RoomStream::OnApplied(int frame) {
    if (!reader_ || framesInHistory_ < 1 || frame <= framesInHistory_) return;
    framesInHistory_ = 0;
    if (std::exchange(resuming_, false)) {
        Logger::LogCh(kMultiplayerLog, "Sync OnFramesResumed");
        reader_->OnFramesResumed();
    } else {
        Logger::LogCh(kMultiplayerLog, "Sync OnFramesCaughtUpToLive");
        reader_->OnFramesCaughtUpToLive();
    }
}

}  // namespace grindle
