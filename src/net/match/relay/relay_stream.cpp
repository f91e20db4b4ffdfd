#include "net/match/relay/relay_stream.h"

#include <algorithm>
#include <utility>

#include "foundation/logging/logger.h"
#include "net/match/contract/match_app.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/protocol/multiplayer_log.h"
#include "net/match/protocol/play_frame.h"

namespace grindle {
namespace {

using Codes = InputSyncConsts;

uint32_t NewestFrameIn(BufferIO messages) {
    uint32_t newest = 0;
    while (std::optional<SyncMessage> message = TryReadSyncMessage(messages)) {
        uint32_t number = 0;
        const bool isFrame = message->code == Codes::SYNC_FRAME_CODE;
        if (isFrame && message->payload.TryReadUint(number)) newest = std::max(newest, number);
    }
    return newest;
}

}  // namespace

void RelayStream::Reset() {
    reader_ = {};
    framesStopped_ = false;
    syncedFrame_ = -1;
    historySoFar_.clear();
}

void RelayStream::Catchup() {
    historySoFar_.clear();  // of a connection that is lost
    Ask();
}

void RelayStream::Ask() {
    if (historySoFar_.empty()) newestInHistory_ = static_cast<uint32_t>(std::max(0, syncedFrame_));
    Logger::LogCh(kMultiplayerLog, "SyncHistoryRequest fromFrame", newestInHistory_);
    askedAt_ = clock_.SteadyNow();
    requestHistory_(newestInHistory_);
}

void RelayStream::Handle(SyncMessage& message) {
    // Players who wait for the next match talk to each other when this one is gone.
    if (framesStopped_ && Codes::IsWithinRpcRange(message.code)) {
        return offStream_.Dispatch(message.code, message.sender, message.payload.Unread());
    }
    if (!reader_) return;
    if (message.code == Codes::SYNC_FRAME_CODE) {
        if (auto frame = TryRead<RelayFrame>(message.payload)) OnFrame(std::move(*frame));
    } else if (message.code == Codes::SYNC_HISTORY) {
        if (auto history = TryRead<RelayHistory>(message.payload)) OnHistory(*history);
    } else if (message.code == Codes::GAME_OVER) {
        const auto over = TryRead<RelayGameOver>(message.payload);
        if (!over) return;
        Logger::LogCh(kMultiplayerLog,
                      "GAME_OVER received from server, msToNextRound:", over->msToNextRound,
                      "resultPayload size:", over->result.size());
        reader_->OnFramesStopped(static_cast<int>(over->msToNextRound));
    } else if (!framesStopped_) {
        reader_->OnMessage(message.sender, message.code, message.payload);
    }
}

// --- The past

void RelayStream::OnHistory(const RelayHistory& history) {
    if (history.hasMore) return KeepPage(history.messages);
    const bool isFirst = syncedFrame_ < 0;
    const int msSinceStart = static_cast<int>(history.msSinceServerStartedFirstFrame);
    if (isFirst) {
        syncedFrame_ = 0;
        reader_->OnFramesStarted(msSinceStart);
    } else {
        reader_->OnFramesMissed(msSinceStart);
    }
    Replay(BufferIO(std::exchange(historySoFar_, {})));
    Replay(history.messages);
    Logger::LogCh(kMultiplayerLog, "ReadSyncHistory",
                  isFirst ? "OnFramesCaughtUpToLive" : "OnFramesResumed", "syncedFrame",
                  syncedFrame_);
    if (!reader_) return;
    isFirst ? reader_->OnFramesCaughtUpToLive() : reader_->OnFramesResumed();
}

// Asks for the next part, as long as each brings something new and no more than a match can have.
void RelayStream::KeepPage(const BufferIO& messages) {
    constexpr size_t kLongestMatch = 32 << 20;  // an hour of ten players who never rest
    const std::span<const uint8_t> page = messages.Unread();
    const uint32_t newest = NewestFrameIn(messages);
    if (newest <= newestInHistory_) return;  // asked for twice
    if (historySoFar_.size() + page.size() > kLongestMatch) {
        Logger::ErrorCh(kMultiplayerLog, ErrorCodes::MultiplayerComms, "Endless history.");
        const Weak<IInputSyncReaderDelegate> reader = reader_;
        Reset();
        return reader->OnFramesResumeFailed(false);
    }
    historySoFar_.insert(historySoFar_.end(), page.begin(), page.end());
    newestInHistory_ = newest;
    Logger::LogCh(kMultiplayerLog, "ReadSyncHistory PAGINATED size", page.size(),
                  "largestFrame:", newestInHistory_);
    Ask();
}

// A past is made of frames, up to the last one. It holds no other past.
void RelayStream::Replay(BufferIO messages) {
    while (std::optional<SyncMessage> message = TryReadSyncMessage(messages)) {
        const uint8_t code = message->code;
        if (code == Codes::SYNC_FRAME_CODE || code == Codes::GAME_OVER) Handle(*message);
    }
}

// --- Frames

void RelayStream::OnFrame(RelayFrame frame) {
    const int number = static_cast<int>(frame.number);
    if (syncedFrame_ < 0 || number != syncedFrame_ + 1) {
        // Missing frames come with the history. The answer may be on its way already.
        const bool isMissing = number > syncedFrame_ + 1;
        if (isMissing && clock_.SteadyNow() - askedAt_ >= std::chrono::seconds(1)) Ask();
        return LogIgnored(number);
    }
    syncedFrame_ = number;
    const std::span<const uint8_t> bytes = frame.entries.Unread();
    entries_.clear();
    while (std::optional<SyncMessage> entry = TryReadSyncMessage(frame.entries)) {
        entries_.push_back(std::move(*entry));
    }
    PlayFrame(reader_, syncedFrame_, bytes, entries_);
}

// Live frames overlap with the history, and the first ones come before it.
void RelayStream::LogIgnored(int frame) const {
    const bool isFuture = frame > syncedFrame_;
    const int oneOf = isFuture ? 1 : frame >= syncedFrame_ - 100 ? 10 : 25;
    if (frame % oneOf != 0) return;
    Logger::LogCh(kMultiplayerLog, isFuture ? "Received future frame" : "Received old frame", frame,
                  "syncedFrame:", syncedFrame_, "ignored, logged one of", oneOf);
}

}  // namespace grindle
