/*
 * Plays hosted rooms within the process: the service holds the rooms, and each client acts for one
 * device. Creating or joining a room enters the client into its SharedRoom, the events he raises
 * go to the server there, and what comes back reaches the handler from SetEventHandler. The
 * listener is called inside Connect and the calls that enter a room, so it must be set before
 * them.
 */
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "net/match/photon/photon_client.h"
#include "net/match/support/shared_room.h"

namespace grindle {

// The hosted rooms, each with a real server as its plug-in.
struct TestPhotonService {
    struct Room {
        PhotonRoom info;
        std::unique_ptr<SharedRoom> shared;
    };

    explicit TestPhotonService(const Clock& theClock) : clock(theClock) {}
    void Tick(int count = 1) {
        for (auto& [id, room] : rooms) room.shared->Tick(count);
    }

    const Clock& clock;
    std::map<std::string, Room> rooms;
};

// A device's library. Reports come in the same call, connecting takes until the test says so.
class TestPhotonClient : public IPhotonClient {
  public:
    TestPhotonClient(TestPhotonService& service, int playerId)
        : service_(service), playerId_(playerId) {}

    void SetListener(IPhotonListener* newListener) override { listener = newListener; }
    PhotonState State() const override { return state; }
    bool OfflineMode() const override { return false; }
    void Connect(const PhotonConnectOptions& options) override {
        connected = options;
        // The state changes before the report, so a listener that asks for it sees the new one.
        state = reachable ? PhotonState::Ready : PhotonState::Disconnected;
        reachable ? listener->OnConnected() : listener->OnConnectFailed("no network");
    }
    void Disconnect() override {
        // Leaves first, so that the room's server learns that the player is gone.
        LeaveRoom();
        state = PhotonState::Disconnected;
    }
    int PingMs() const override { return 50; }
    NetworkStats GetStats() const override { return {}; }

    void JoinLobby(const std::string& name) override { lobby_ = name; }
    std::string Lobby() const override { return lobby_; }
    std::vector<PhotonRoom> Rooms() const override {
        std::vector<PhotonRoom> rooms;
        for (const auto& [id, room] : service_.rooms) rooms.push_back(room.info);
        return rooms;
    }

    void CreateRoom(const PhotonRoomOptions& options, const std::string&) override {
        created = options;
        // The number follows the count of rooms, room1 and then room2, which stays unique as long
        // as no test removes a room.
        const std::string id = "room" + std::to_string(service_.rooms.size() + 1);
        // playerCount stays at 1 whoever comes or goes later, since Enter and LeaveRoom do not
        // touch info.
        service_.rooms[id] = {{.id = id,
                               .maxPlayers = options.maxPlayers,
                               .playerCount = 1,
                               .properties = options.properties},
                              std::make_unique<SharedRoom>(service_.clock)};
        Enter(id);
    }
    void JoinRoom(const std::string& id) override {
        service_.rooms.contains(id) ? Enter(id) : listener->OnRoomFailed(32758);
    }
    void RejoinRoom(const std::string& id) override { JoinRoom(id); }
    void JoinRandomRoom(int, const std::string&, const std::string& sqlFilter) override {
        filter = sqlFilter;
        // Takes the room whose id sorts first. The filter is kept for the test to read and chooses
        // nothing.
        service_.rooms.empty() ? listener->OnRandomJoinFailed()
                               : Enter(service_.rooms.begin()->first);
    }
    void LeaveRoom() override {
        // Does nothing outside a room, so Disconnect need not ask first.
        if (!room_.empty()) service_.rooms.at(room_).shared->Leave(playerId_);
        room_.clear();
    }
    std::optional<PhotonRoom> CurrentRoom() const override {
        if (room_.empty()) return {};
        return service_.rooms.at(room_).info;
    }
    int UserId() const override { return playerId_; }

    void SetEventHandler(EventHandler handler) override { onEvent_ = std::move(handler); }
    void RaiseEvent(uint8_t code, std::span<const uint8_t> content, Receivers, bool) override {
        // Outside a room the event is dropped. The wanted receivers are ignored, because the
        // room's server decides who gets it.
        if (!room_.empty()) service_.rooms.at(room_).shared->Raise(playerId_, code, content);
    }
    void SendOutgoingCommands() override {}

    IPhotonListener* listener = nullptr;
    PhotonState state = PhotonState::Disconnected;
    bool reachable = true;
    PhotonConnectOptions connected;
    PhotonRoomOptions created;
    std::string filter;

  private:
    void Enter(const std::string& id) {
        // Set before Join, so that a handler which raises an event in reply already finds the
        // room.
        room_ = id;
        // Holds this, so the client has to leave the room before he is destroyed, if the room is
        // still used. onEvent_ is looked up for each event: a handler may be set after joining,
        // but events until then are lost.
        service_.rooms.at(id).shared->Join(playerId_, [this](uint8_t code, int sender, auto data) {
            if (onEvent_) onEvent_(code, sender, data);
        });
        listener->OnRoomJoined();
    }

    TestPhotonService& service_;
    const int playerId_;
    std::string lobby_;
    std::string room_;
    EventHandler onEvent_;
};

}  // namespace grindle
