#include "net/match/photon/photon_input_sync_client.h"

#include <algorithm>
#include <utility>

#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/protocol/multiplayer_log.h"

namespace grindle {
namespace {

using Codes = InputSyncConsts;
using Receivers = IPhotonClient::Receivers;

}  // namespace

PhotonInputSyncClient::PhotonInputSyncClient(IMatchApp& app, IPhotonClient& photon,
                                             IMultiplayerMatchmaking& rooms,
                                             RejoinLastRoom rejoinLastRoom)
    : app_(app), photon_(photon), rooms_(rooms), rejoinLastRoom_(std::move(rejoinLastRoom)) {}

PhotonInputSyncClient::~PhotonInputSyncClient() {
    photon_.SetEventHandler(nullptr);
    Stop();
}

std::string PhotonInputSyncClient::UniqueRoomId() const {
    return roomId_ + "_" + std::to_string(stream_.TimelineId());
}

void PhotonInputSyncClient::InitSync(InitCallback callback) {
    if (!callback) throw ArgumentError("Requires init callback.");
    const RoomPtr room = rooms_.CurrentRoom();
    if (!room) throw InvalidOperationError("Need to create / join photon room first.");
    CloseLocalRoom();
    stream_.StopSilently();
    OffStreamMessageReceived.RemoveAll();
    photon_.SetEventHandler([this](uint8_t code, int sender, std::span<const uint8_t> content) {
        stream_.Receive(code, sender, content);
    });
    roomId_ = room->id;
    if (!room->setup) {
        return callback(
            nullptr, 0,
            room->hasOtherVersion ? InitFailure::OtherVersion : InitFailure::NotReached);
    }
    joinInfo_.setup = *room->setup;
    initialised_ = true;
    callback(room->setup, photon_.UserId(), InitFailure::None);
}

void PhotonInputSyncClient::StartFrameSync(IInputSyncReaderDelegate& reader, int msPerFrame,
                                           int roomHiddenInSeconds) {
    if (stream_.Reader()) throw InvalidOperationError("Trying to StartFrameSync twice.");
    if (!std::exchange(initialised_, false)) throw InvalidOperationError("Call InitSync first.");
    CloseLocalRoom();
    msPerFrame_ = msPerFrame;
    paused_ = false;
    stream_.Start(reader);
    if (OfflineMode()) {
        localRoom_ = LocalRoom::Open(
            app_, photon_.UserId(),
            [this](uint8_t code, int sender, std::span<const uint8_t> data) {
                stream_.Receive(code, sender, data);
            },
            DebugDelays);
    }
    const FrameSyncRequest request{.msPerFrame = msPerFrame,
                                   .hideRoomInSeconds = roomHiddenInSeconds};
    Raise(Codes::REQUEST_SYNC_CODE, request.ToBytes(), Receivers::Master, true);
}

void PhotonInputSyncClient::Raise(uint8_t code, std::vector<uint8_t> content, Receivers receivers,
                                  bool reliable) {
    if (!localRoom_) return photon_.RaiseEvent(code, content, receivers, reliable);
    constexpr int kPrecision = 1000;
    const bool isLost = !reliable && losses_.Range(0, kPrecision) >= ReliabilityRate * kPrecision;
    if (!isLost) localRoom_->Send(code, std::move(content));
}

void PhotonInputSyncClient::Send(uint8_t code, std::vector<uint8_t> message, bool reliable) {
    if (!Codes::IsWithinRpcRange(code)) {
        throw ArgumentError("Input sync send code must be between 1 and 90");
    }
    Raise(code, std::move(message), Receivers::All, reliable);
}

void PhotonInputSyncClient::Queue(uint8_t code, std::vector<uint8_t> message, bool reliable) {
    if (!Codes::IsWithinQueueRange(code)) {
        throw ArgumentError("Input sync queue code must be between 100 and 190");
    }
    if (!stream_.Reader()) {
        Logger::WarnCh(kMultiplayerLog,
                       "Tried to queue input after frame sync ended (or before it started)");
        return;
    }
    Raise(code, std::move(message), Receivers::Master, reliable);
    if (!localRoom_) photon_.SendOutgoingCommands();
}

// --- The end

void PhotonInputSyncClient::StopFrames(std::vector<uint8_t>, int minMsDelayBeforeRestart) {
    if (!stream_.Reader()) return;
    Logger::LogCh(kMultiplayerLog,
                  "Stopping Frames, minMsDelayBeforeRestart:", minMsDelayBeforeRestart);
    if (stream_.TimelineId() == 0) {
        stream_.Stop();
    } else if (localRoom_) {
        stopping_ = app_.TaskletRunner().StartTasklet(StopInNextFrame(minMsDelayBeforeRestart));
    } else {
        SendStopRequest(minMsDelayBeforeRestart);
    }
}

Routine PhotonInputSyncClient::StopInNextFrame(int minMsDelayBeforeRestart) {
    co_await NextFrame{};
    SendStopRequest(minMsDelayBeforeRestart);
}

void PhotonInputSyncClient::SendStopRequest(int minMsDelayBeforeRestart) {
    const StopVote vote{stream_.TimelineId(), minMsDelayBeforeRestart};
    Raise(Codes::REQUEST_STOP, vote.ToBytes(), Receivers::Master, true);
    stream_.Stop();
}

void PhotonInputSyncClient::CloseLocalRoom() {
    app_.TaskletRunner().StopTasklet(std::exchange(stopping_, nullptr));
    if (const auto room = std::exchange(localRoom_, nullptr)) room->Close();
}

// The room is not left: players stay in it for the next match.
void PhotonInputSyncClient::StopRoomForPotentialNextLevel() {
    stream_.StopSilently();
    CloseLocalRoom();
}

void PhotonInputSyncClient::Stop() {
    app_.TaskletRunner().StopTasklet(std::exchange(resuming_, nullptr));
    StopRoomForPotentialNextLevel();
    if (photon_.CurrentRoom()) photon_.LeaveRoom();
}

// --- Pauses

void PhotonInputSyncClient::SetPaused(bool paused) {
    if (std::exchange(paused_, paused) == paused) return;
    if (localRoom_) return localRoom_->SetPaused(paused);
    app_.TaskletRunner().StopTasklet(std::exchange(resuming_, nullptr));
    if (!paused) {
        resuming_ = app_.TaskletRunner().StartTasklet(Resume());
        return;
    }
    Logger::LogCh(kMultiplayerLog, "Input sync: Pause");
    rooms_.Disconnect();
    if (stream_.Reader()) stream_.Reader()->OnFramesPaused();
}

Routine PhotonInputSyncClient::Resume() {
    Logger::LogCh(kMultiplayerLog, "Input sync: Resume framesTimeLineId:", stream_.TimelineId(),
                  "syncedFrame:", stream_.SyncedFrame());
    const std::shared_ptr<const MultiplayerRoomResult> rejoined = rejoinLastRoom_();
    co_await rejoined;
    if (rejoined->result == RoomResult::Success) {
        app_.ShowProgress("match-catching-up");
        stream_.Resume();
        const FrameSyncRequest request{.msPerFrame = msPerFrame_,
                                       .fromFrame = std::max(0, stream_.SyncedFrame()),
                                       .timelineId = stream_.TimelineId()};
        Raise(Codes::REQUEST_SYNC_CODE, request.ToBytes(), Receivers::Master, true);
    } else if (rejoined->result == RoomResult::Unavailable && stream_.Reader()) {
        stream_.Reader()->OnFramesResumeFailed(false);
    } else {
        app_.OnNetworkIncident({.code = ErrorCodes::SoftRejoinFailure,
                                .friendlyText = "Could not rejoin, please check your connection."});
    }
}

}  // namespace grindle
