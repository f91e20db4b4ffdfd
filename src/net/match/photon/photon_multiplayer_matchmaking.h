#pragma once

#include <memory>
#include <string>
#include <vector>

#include "net/match/contract/multiplayer_matchmaking.h"
#include "net/match/matchmaking/match_player.h"
#include "net/match/photon/photon_connector.h"
#include "net/match/photon/photon_input_sync_client.h"

namespace grindle {

// Finds matches in the rooms of the hosted service and owns the writer that plays in them.
class PhotonMultiplayerMatchmaking : public IMultiplayerMatchmaking, private IPhotonListener {
  public:
    PhotonMultiplayerMatchmaking(IMatchApp& app, const IMatchPlayer& player, IPhotonClient& photon,
                                 PhotonHosting hosting);
    ~PhotonMultiplayerMatchmaking() override;

    std::shared_ptr<const MultiplayerRoomsResult> GetRooms() override;
    std::shared_ptr<const MultiplayerRoomResult> CreateRoom(const CreateRoomInfo& info) override;
    std::shared_ptr<const MultiplayerRoomResult> JoinRoom(const JoinRoomInfo& info) override;
    // Goes back into the room after a pause. Throws when there was none.
    std::shared_ptr<const MultiplayerRoomResult> RejoinLastRoom();
    bool ForceRejoinRoom(const MatchJoinInfoTO&) override { return false; }
    void Disconnect() override;
    void Stop() override;
    // The app goes to the background; the writer comes back by itself.
    void OnAppPaused();

    IInputSyncWriter* FrameSync() override { return &writer_; }
    RoomPtr CurrentRoom() override;
    std::string RegionString() const override { return connector_.region.Region(); }

  private:
    using Result = std::shared_ptr<MultiplayerRoomResult>;

    void OnConnected() override {}
    void OnConnectFailed(const std::string& cause) override;
    void OnConnectionLost(int cause) override;
    void OnRoomJoined() override;
    void OnRoomFailed(std::optional<int> code) override;
    void OnRandomJoinFailed() override;

    // A room is waited for from the request to the report of the service.
    Result Expect(const SetupPtr& setup);
    bool Answer(RoomResult result);
    void StartRequest(Routine routine);
    void OnUnexpected(const char* report);

    Routine ListRooms(std::shared_ptr<MultiplayerRoomsResult> result);
    Routine Create(bool offline);
    Routine Join(RoomPtr room);
    std::string NameRoom() const;

    IMatchApp& app_;
    const IMatchPlayer& player_;
    IPhotonClient& photon_;
    PhotonConnector connector_;

    RoomPtr currentRoom_;
    RoomPtr lastRoom_;
    Result awaited_;
    SetupPtr awaitedSetup_;
    std::shared_ptr<MultiplayerRoomsResult> rooms_;  // the last list that was asked for

    TaskletPtr regionTask_;
    TaskletPtr roomsTask_;
    TaskletPtr requestTask_;
    PhotonInputSyncClient writer_;
};

}  // namespace grindle
