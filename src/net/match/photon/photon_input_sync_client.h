#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "foundation/random/qz_random.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "net/match/photon/photon_client.h"
#include "net/match/room/local_room.h"
#include "net/match/room/room_stream.h"

namespace grindle {

// A match in a room of the hosted service, whose plug-in makes the frames. Offline the room is in
// this process. A pause leaves the room; afterwards the match goes on with what was missed.
class PhotonInputSyncClient : public IInputSyncWriter {
  public:
    using RejoinLastRoom = std::function<std::shared_ptr<const MultiplayerRoomResult>()>;

    PhotonInputSyncClient(IMatchApp& app, IPhotonClient& photon, IMultiplayerMatchmaking& rooms,
                          RejoinLastRoom rejoinLastRoom);
    ~PhotonInputSyncClient() override;

    void InitSync(InitCallback callback) override;
    void StartFrameSync(IInputSyncReaderDelegate& reader, int msPerFrame,
                        int roomHiddenInSeconds) override;
    void Send(uint8_t code, std::vector<uint8_t> message, bool reliable) override;
    void Queue(uint8_t code, std::vector<uint8_t> message, bool reliable) override;
    bool Paused() const override { return paused_; }
    void SetPaused(bool paused) override;
    void StopFrames(std::vector<uint8_t> result, int minMsDelayBeforeRestart) override;
    void StopRoomForPotentialNextLevel() override;
    void Stop() override;

    int UserId() const override { return photon_.UserId(); }
    bool Connected() const override { return photon_.State() == PhotonState::Ready; }
    bool OfflineMode() const override { return photon_.OfflineMode(); }
    int PingMs() const override { return Connected() ? photon_.PingMs() : 0; }
    NetworkStats GetStats() const override { return photon_.GetStats(); }
    std::string UniqueRoomId() const override;
    const MatchJoinInfoTO* JoinInfo() const override { return &joinInfo_; }
    RoomPtr GetNextRoom() override { return rooms_.CurrentRoom(); }

    // The share of unreliable messages that arrive offline, which is no better than a network.
    double ReliabilityRate = 0.95;

  private:
    void Raise(uint8_t code, std::vector<uint8_t> content, IPhotonClient::Receivers receivers,
               bool reliable);
    void CloseLocalRoom();
    void SendStopRequest(int minMsDelayBeforeRestart);
    Routine StopInNextFrame(int minMsDelayBeforeRestart);
    Routine Resume();

    IMatchApp& app_;
    IPhotonClient& photon_;
    IMultiplayerMatchmaking& rooms_;
    const RejoinLastRoom rejoinLastRoom_;

    MatchJoinInfoTO joinInfo_;
    std::string roomId_;
    bool initialised_ = false;
    bool paused_ = false;
    int msPerFrame_ = 0;
    std::shared_ptr<LocalRoom> localRoom_;
    QZRandom losses_;
    RoomStream stream_{app_, OffStreamMessageReceived};
    TaskletPtr stopping_;
    TaskletPtr resuming_;
};

}  // namespace grindle
