#include "net/match/photon/offline_photon_client.h"

namespace grindle {

void OfflinePhotonClient::Connect(const PhotonConnectOptions& options) {
    if (options.offline) {
        state_ = PhotonState::Ready;
        listener_->OnConnected();
    } else {
        listener_->OnConnectFailed("This program has only the offline mode.");
    }
}

void OfflinePhotonClient::Disconnect() {
    state_ = PhotonState::Disconnected;
    lobby_.clear();
    room_.reset();
}

void OfflinePhotonClient::CreateRoom(const PhotonRoomOptions& options, const std::string&) {
    room_ = PhotonRoom{.id = "offline room",
                       .maxPlayers = options.maxPlayers,
                       .playerCount = 1,
                       .properties = options.properties};
    listener_->OnRoomJoined();
}

void OfflinePhotonClient::JoinRoom(const std::string&) {
    constexpr int kDoesNotExist = 32758;
    listener_->OnRoomFailed(kDoesNotExist);
}

void OfflinePhotonClient::JoinRandomRoom(int, const std::string&, const std::string&) {
    listener_->OnRandomJoinFailed();
}

}  // namespace grindle
