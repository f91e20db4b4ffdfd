#pragma once

#include <optional>
#include <string>

#include "net/match/photon/photon_client.h"

namespace grindle {

// The offline mode of the room service, for programs without its library: one player, alone in his
// room. Nothing else can be reached.
class OfflinePhotonClient : public IPhotonClient {
  public:
    void SetListener(IPhotonListener* listener) override { listener_ = listener; }

    PhotonState State() const override { return state_; }
    bool OfflineMode() const override { return state_ == PhotonState::Ready; }
    void Connect(const PhotonConnectOptions& options) override;
    void Disconnect() override;
    int PingMs() const override { return 0; }
    NetworkStats GetStats() const override { return {}; }

    void JoinLobby(const std::string& name) override { lobby_ = name; }
    std::string Lobby() const override { return lobby_; }
    std::vector<PhotonRoom> Rooms() const override { return {}; }

    void CreateRoom(const PhotonRoomOptions& options, const std::string& lobby) override;
    void JoinRoom(const std::string& id) override;
    void RejoinRoom(const std::string& id) override { JoinRoom(id); }
    void JoinRandomRoom(int maxPlayers, const std::string& lobby,
                        const std::string& sqlFilter) override;
    void LeaveRoom() override { room_.reset(); }
    std::optional<PhotonRoom> CurrentRoom() const override { return room_; }
    int UserId() const override { return 1; }

    // The writer runs the room's plug-in itself, so no events pass through here.
    void SetEventHandler(EventHandler) override {}
    void RaiseEvent(uint8_t, std::span<const uint8_t>, Receivers, bool) override {}
    void SendOutgoingCommands() override {}

  private:
    IPhotonListener* listener_ = nullptr;
    PhotonState state_ = PhotonState::Disconnected;
    std::string lobby_;
    std::optional<PhotonRoom> room_;
};

}  // namespace grindle
