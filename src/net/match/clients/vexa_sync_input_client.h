#pragma once

#include <memory>
#include <string>
#include <vector>

#include "net/match/contract/input_sync_writer.h"
#include "net/match/contract/match_app.h"
#include "net/match/relay/relay_connection.h"
#include "net/match/relay/relay_stream.h"

namespace grindle {

// A match on a relay server. When the connection is lost it makes a new one and goes on where it
// was: once, and once more after something has arrived again.
class VexaSyncInputClient : public IInputSyncWriter {
  public:
    // The next room stands for another match after this one, for whoever finds matches.
    VexaSyncInputClient(IMatchApp& app, RoomPtr nextRoom,
                        RelayConnection::MakeTransport makeUdp = MakeUdpTransport,
                        RelayConnection::MakeTransport makeTcp = MakeTcpTransport);
    ~VexaSyncInputClient() override { Stop(); }

    void SetRoom(MatchJoinInfoTO joinInfo, bool useTcp);
    const RoomPtr& Room() const { return room_; }

    void InitSync(InitCallback callback) override;
    void StartFrameSync(IInputSyncReaderDelegate& reader, int msPerFrame,
                        int roomHiddenInSeconds) override;
    void Send(uint8_t code, std::vector<uint8_t> message, bool reliable) override;
    void Queue(uint8_t code, std::vector<uint8_t> message, bool reliable) override;
    bool Paused() const override { return paused_; }
    void SetPaused(bool paused) override;
    void StopFrames(std::vector<uint8_t> result, int minMsDelayBeforeRestart) override;
    void StopRoomForPotentialNextLevel() override { Stop(); }
    void Stop() override;

    int UserId() const override { return joinInfo_.userNumber; }
    bool Connected() const override;
    int PingMs() const override { return connection_ ? connection_->PingMs() : 0; }
    NetworkStats GetStats() const override;
    std::string UniqueRoomId() const override { return room_ ? room_->id : ""; }
    const MatchJoinInfoTO* JoinInfo() const override { return room_ ? &joinInfo_ : nullptr; }
    RoomPtr GetNextRoom() override;

  private:
    void StartConnection();
    void StopConnection();
    Routine RunConnection(std::shared_ptr<RelayConnection> connection);

    void Handle(SyncMessage& message);
    void OnAuthenticated(const RelayWelcome& welcome);
    void OnClosed(const char* reason);
    void OnNothingMoreToCome();
    bool FailInit(InitFailure failure);

    void OnConnectionLost(const ConnectionStatus& status);
    void Reconnect(const ConnectionStatus& status);
    void RaiseIncident(int code, const std::string& debugText);

    IMatchApp& app_;
    const RoomPtr nextRoom_;
    const RelayConnection::MakeTransport makeUdp_;
    const RelayConnection::MakeTransport makeTcp_;

    MatchJoinInfoTO joinInfo_;
    bool useTcp_ = false;
    RoomPtr room_;
    InitCallback initCallback_;  // until it is called
    bool inSync_ = false;        // from InitSync to Stop, with or without a connection
    bool authenticated_ = false;
    bool paused_ = false;
    int reconnections_ = 0;  // since something has arrived
    int totalReconnections_ = 0;
    NetworkStats statsBefore_;  // of the connections that were lost

    std::shared_ptr<RelayConnection> connection_;
    TaskletPtr task_;
    RelayStream stream_;
};

}  // namespace grindle
