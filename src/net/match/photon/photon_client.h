#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <variant>
#include <vector>

#include "net/match/transport/sync_transport.h"

namespace grindle {

// What a room tells everybody who sees or joins it, by short keys.
using PhotonProperties =
    std::map<std::string, std::variant<int, std::string, std::vector<uint8_t>>>;

struct PhotonRoom {
    std::string id;
    int maxPlayers = 0;
    int playerCount = 0;
    PhotonProperties properties;
};

struct PhotonRoomOptions {
    int maxPlayers = 0;
    int playerTtlMs = 0;     // how long the place of a lost player is kept
    int emptyRoomTtlMs = 0;  // how long an empty room is kept
    std::vector<std::string> plugins;
    PhotonProperties properties;  // all of them are shown in the lobby
};

struct PhotonConnectOptions {
    bool offline = false;     // no network: rooms exist in this process and have one player
    std::string gameVersion;  // only players with the same one meet
    std::string playerName;   // no two may have the same
    bool useTcp = false;
    std::string serverAddress;  // of an own server; the other two are for the cloud
    int serverPort = 0;
    std::string region;
    std::string applicationId;
};

enum class PhotonState { Disconnected, Changing, Ready };

// The listener is told what happens. Every call comes on the main thread.
class IPhotonListener {
  public:
    virtual ~IPhotonListener() = default;

    virtual void OnConnected() = 0;
    virtual void OnConnectFailed(const std::string& cause) = 0;
    virtual void OnConnectionLost(int cause) = 0;
    virtual void OnRoomJoined() = 0;
    // A room was neither created nor joined. The code is the service's own, if it has one.
    virtual void OnRoomFailed(std::optional<int> code) = 0;
    virtual void OnRandomJoinFailed() = 0;  // no room fits
};

// The client library of a hosted service of rooms, as far as matches use it. Requests return at
// once and are answered by a call to the listener.
class IPhotonClient {
  public:
    using EventHandler =
        std::function<void(uint8_t code, int sender, std::span<const uint8_t> content)>;

    virtual ~IPhotonClient() = default;
    virtual void SetListener(IPhotonListener* listener) = 0;

    virtual PhotonState State() const = 0;
    virtual bool OfflineMode() const = 0;
    virtual void Connect(const PhotonConnectOptions& options) = 0;
    virtual void Disconnect() = 0;
    virtual int PingMs() const = 0;
    virtual NetworkStats GetStats() const = 0;

    // Enters a lobby of the kind whose rooms can be searched with a filter.
    virtual void JoinLobby(const std::string& name) = 0;
    virtual std::string Lobby() const = 0;  // empty outside of lobbies
    virtual std::vector<PhotonRoom> Rooms() const = 0;

    virtual void CreateRoom(const PhotonRoomOptions& options, const std::string& lobby) = 0;
    virtual void JoinRoom(const std::string& id) = 0;
    virtual void RejoinRoom(const std::string& id) = 0;
    virtual void JoinRandomRoom(int maxPlayers, const std::string& lobby,
                                const std::string& sqlFilter) = 0;
    virtual void LeaveRoom() = 0;
    virtual std::optional<PhotonRoom> CurrentRoom() const = 0;
    virtual int UserId() const = 0;  // in the current room

    virtual void SetEventHandler(EventHandler handler) = 0;
    enum class Receivers { All, Master };  // what the master gets is handled by the room's plug-in
    virtual void RaiseEvent(uint8_t code, std::span<const uint8_t> content, Receivers receivers,
                            bool reliable) = 0;
    virtual void SendOutgoingCommands() = 0;  // now, instead of with the next frame
};

}  // namespace grindle
