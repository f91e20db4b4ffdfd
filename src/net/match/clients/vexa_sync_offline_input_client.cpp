#include "net/match/clients/vexa_sync_offline_input_client.h"

#include <utility>

#include "foundation/core/errors.h"
#include "foundation/random/guid.h"
#include "net/match/protocol/input_sync_consts.h"

namespace grindle {

using Codes = InputSyncConsts;

void VexaSyncOfflineInputClient::SetRoom(SetupPtr setup) {
    const int maxPlayers = MaxPlayersOf(setup.get());
    room_ = std::make_shared<MultiplayerRoom>(
        MultiplayerRoom{.id = "offlineroom", .maxPlayers = maxPlayers, .setup = std::move(setup)});
}

RoomPtr VexaSyncOfflineInputClient::GetNextRoom() {
    nextRoom_->setup = room_ ? room_->setup : nullptr;
    return nextRoom_;
}

void VexaSyncOfflineInputClient::InitSync(InitCallback callback) {
    if (!room_) throw InvalidOperationError("Room is null.");
    uniqueId_ = NewGuid();
    callback(room_->setup, kUserId, InitFailure::None);
}

void VexaSyncOfflineInputClient::StartFrameSync(IInputSyncReaderDelegate& reader, int msPerFrame,
                                                int roomHiddenInSeconds) {
    Stop();
    stream_.Start(reader);
    server_ = LocalRoom::Open(
        app_, kUserId,
        [this](uint8_t code, int sender, std::span<const uint8_t> data) {
            stream_.Receive(code, sender, data);
        },
        DebugDelays);
    const FrameSyncRequest request{.msPerFrame = msPerFrame,
                                   .hideRoomInSeconds = roomHiddenInSeconds};
    server_->Send(Codes::REQUEST_SYNC_CODE, request.ToBytes());
}

void VexaSyncOfflineInputClient::Send(uint8_t code, std::vector<uint8_t> message, bool) {
    if (server_) server_->Send(code, std::move(message));
}
void VexaSyncOfflineInputClient::Queue(uint8_t code, std::vector<uint8_t> message, bool) {
    if (server_) server_->Send(code, std::move(message));
}

void VexaSyncOfflineInputClient::StopFrames(std::vector<uint8_t>, int minMsDelayBeforeRestart) {
    stopping_ = app_.TaskletRunner().StartTasklet(StopInNextFrame(minMsDelayBeforeRestart));
}

Routine VexaSyncOfflineInputClient::StopInNextFrame(int minMsDelayBeforeRestart) {
    co_await NextFrame{};
    if (server_) {
        const StopVote vote{stream_.TimelineId(), minMsDelayBeforeRestart};
        server_->Send(Codes::REQUEST_STOP, vote.ToBytes());
    }
    stream_.Stop();  // in case that the last frame is still on its way
}

void VexaSyncOfflineInputClient::Stop() {
    app_.TaskletRunner().StopTasklet(std::exchange(stopping_, nullptr));
    stream_.StopSilently();
    if (const std::shared_ptr<LocalRoom> server = std::exchange(server_, nullptr)) server->Close();
}

}  // namespace grindle
