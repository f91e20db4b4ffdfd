#include "net/match/clients/vexa_sync_input_client.h"

#include <utility>

#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "net/match/contract/network_setup.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/protocol/multiplayer_log.h"
#include "net/match/protocol/play_frame.h"

namespace grindle {
namespace {

using Codes = InputSyncConsts;
constexpr int kMaxReconnections = 1;
constexpr int kMaxTotalReconnections = 10;

std::vector<uint8_t> Number(uint32_t value) {
    BufferIO output;
    output.Write(value);
    return output.GetBytes(0);
}

}  // namespace

VexaSyncInputClient::VexaSyncInputClient(IMatchApp& app, RoomPtr nextRoom,
                                         RelayConnection::MakeTransport makeUdp,
                                         RelayConnection::MakeTransport makeTcp)
    : app_(app),
      nextRoom_(std::move(nextRoom)),
      makeUdp_(std::move(makeUdp)),
      makeTcp_(std::move(makeTcp)),
      stream_(
          app.GetClock(),
          [this](uint32_t fromFrame) {
              if (connection_) connection_->Send(Codes::REQUEST_SYNC_CODE, Number(fromFrame));
          },
          OffStreamMessageReceived) {}

void VexaSyncInputClient::SetRoom(MatchJoinInfoTO joinInfo, bool useTcp) {
    joinInfo_ = std::move(joinInfo);
    useTcp_ = useTcp;
    const auto setup = joinInfo_.setup ? std::make_shared<WorldSetupTO>(*joinInfo_.setup) : nullptr;
    room_ = std::make_shared<MultiplayerRoom>(MultiplayerRoom{
        .id = joinInfo_.roomId, .maxPlayers = MaxPlayersOf(setup.get()), .setup = setup});
}

RoomPtr VexaSyncInputClient::GetNextRoom() {
    nextRoom_->setup = room_ ? room_->setup : nullptr;
    return nextRoom_;
}

// --- What the match asks for

void VexaSyncInputClient::InitSync(InitCallback callback) {
    if (inSync_) throw InvalidOperationError("Already in progress of InitSync!?");
    if (!callback) throw ArgumentError("Requires init callback.");
    if (!room_) throw InvalidOperationError("Room is null, matchmaking has to set it first.");
    if (joinInfo_.udpHostAndPort.empty() && joinInfo_.tcpHostAndPort.empty()) {
        throw InvalidOperationError("Expected to use offline sync.");
    }
    reconnections_ = totalReconnections_ = 0;
    statsBefore_ = {};
    stream_.Reset();
    OffStreamMessageReceived.RemoveAll();
    initCallback_ = std::move(callback);
    inSync_ = true;
    StartConnection();
}

void VexaSyncInputClient::StartFrameSync(IInputSyncReaderDelegate& reader, int, int) {
    if (!inSync_) throw InvalidOperationError("Call InitSync first.");
    if (stream_.Reader()) throw InvalidOperationError("Trying to StartFrameSync twice.");
    paused_ = false;
    stream_.Start(reader);
    // The connection may have been lost while the level loaded, when nobody could go on with
    // another.
    if (Connected()) {
        stream_.Catchup();
    } else {
        StartConnection();
    }
}

void VexaSyncInputClient::Send(uint8_t code, std::vector<uint8_t> message, bool reliable) {
    if (!Codes::IsWithinRpcRange(code)) {
        throw ArgumentError("Input sync send code must be between 1 and 90");
    }
    if (connection_) connection_->Send(code, message, reliable);
}
void VexaSyncInputClient::Queue(uint8_t code, std::vector<uint8_t> message, bool reliable) {
    if (!Codes::IsWithinQueueRange(code)) {
        throw ArgumentError("Input sync queue code must be between 100 and 190");
    }
    if (connection_) connection_->Send(code, message, reliable);
}

void VexaSyncInputClient::SetPaused(bool paused) {
    if (std::exchange(paused_, paused) == paused) return;
    if (paused) {
        Logger::LogCh(kMultiplayerLog, "Input sync: Pause");
        StopConnection();
        if (stream_.Reader()) stream_.Reader()->OnFramesPaused();
    } else if (!inSync_) {
        Logger::WarnCh(kMultiplayerLog, "Input sync: NOT Resuming as connection is now null.");
    } else {
        Logger::LogCh(kMultiplayerLog, "Input sync: Resume, syncedFrame:", stream_.SyncedFrame());
        app_.ShowProgress("match-catching-up");
        StartConnection();
    }
}

void VexaSyncInputClient::StopFrames(std::vector<uint8_t> result, int) {
    if (connection_) connection_->Send(Codes::REQUEST_END_GAME, result);
    initCallback_ = nullptr;
    stream_.EndFrames();
}

void VexaSyncInputClient::Stop() {
    StopConnection();
    stream_.Reset();
    initCallback_ = nullptr;
    inSync_ = false;
    paused_ = false;
}

bool VexaSyncInputClient::Connected() const {
    return authenticated_ && connection_ &&
           connection_->GetStatus().state == ConnectionState::Connected;
}

NetworkStats VexaSyncInputClient::GetStats() const {
    return connection_ ? statsBefore_.GetCombined(connection_->GetStats()) : statsBefore_;
}

// --- The connection

void VexaSyncInputClient::StartConnection() {
    StopConnection();
    app_.SendAnalyticEvent("connection.attempt", {{"attributes:app_funnel_page", "PVP"}});
    try {
        connection_ = std::make_shared<RelayConnection>(
            useTcp_ ? makeTcp_ : makeUdp_,
            useTcp_ ? joinInfo_.tcpHostAndPort : joinInfo_.udpHostAndPort, app_.NetworkClock(),
            app_.VerboseNetwork());
    } catch (const ArgumentError& error) {  // the address came from outside
        if (!FailInit(InitFailure::NotReached)) {
            RaiseIncident(ErrorCodes::MultiplayerComms, error.what());
        }
        return;
    }
    task_ = app_.TaskletRunner().StartTasklet(RunConnection(connection_));
}

void VexaSyncInputClient::StopConnection() {
    authenticated_ = false;
    app_.TaskletRunner().StopTasklet(std::exchange(task_, nullptr));
    if (const auto connection = std::exchange(connection_, nullptr)) {
        statsBefore_ = statsBefore_.GetCombined(connection->GetStats());
        connection->Close();
    }
}

// Steps once a frame, until this connection is lost or replaced.
Routine VexaSyncInputClient::RunConnection(std::shared_ptr<RelayConnection> connection) {
    bool greeted = false;
    while (true) {
        co_await NextFrame{};
        // The connection's state is asked for before the rest is read, which may end the match.
        const ConnectionStatus status = connection->GetStatus();
        connection->PerformRead(
            [this](SyncMessage& message) { Guarded([&] { Handle(message); }); });
        if (connection_ != connection) co_return;

        const bool isLost =
            status.state == ConnectionState::NotConnected || status.error != ConnectionErrors::None;
        if (isLost) {
            OnConnectionLost(status);
            co_return;
        }
        if (!greeted && status.state == ConnectionState::Connected) {
            greeted = true;
            const Bytes payload = joinInfo_.authPayload.value_or(Bytes());
            Logger::LogCh(kMultiplayerLog, "Sending SendAuthencation. length", payload.size());
            connection->Send(Codes::REQUEST_AUTHENTICATE, payload);
        }
    }
}

void VexaSyncInputClient::OnConnectionLost(const ConnectionStatus& status) {
    StopConnection();  // a transport may go on after an error, but nobody reads it any more
    if (stream_.FramesStopped()) return OnNothingMoreToCome();
    if (totalReconnections_ >= kMaxTotalReconnections) {
        Logger::WarnCh(kMultiplayerLog,
                       "Too many total reconnection attempts. going to just throw as error.");
        return RaiseIncident(ErrorCodes::VexaSyncDisconnected, {});
    }
    if (reconnections_ < kMaxReconnections) {
        ++reconnections_;
        ++totalReconnections_;
        return Reconnect(status);
    }
    switch (status.error) {
        case ConnectionErrors::TimedOut:
            return RaiseIncident(ErrorCodes::VexaSyncTimeout, {});
        case ConnectionErrors::CouldNotConnect:
        case ConnectionErrors::ServerDisconnected:
            return RaiseIncident(ErrorCodes::VexaSyncDisconnected, {});
        default:
            RaiseIncident(ErrorCodes::MultiplayerComms,
                          LogValue(status.error).ToString() + " " + status.exception);
    }
}

void VexaSyncInputClient::Reconnect(const ConnectionStatus& status) {
    if (stream_.Reader()) {
        Logger::WarnCh(kMultiplayerLog, "Disconnected with error", status.error, "reconnecting...",
                       status.exception);
        StartConnection();
    } else if (!initCallback_) {
        // No new connection is made here: StartFrameSync will make it.
        Logger::WarnCh(kMultiplayerLog, "Disconnected with error", status.error,
                       "not reconnecting due to frameSyncDelegate being null.");
    } else {
        FailInit(InitFailure::NotReached);
    }
}

void VexaSyncInputClient::RaiseIncident(int code, const std::string& debugText) {
    app_.OnNetworkIncident(
        {.code = code, .friendlyText = "Disconnected from server.", .debugText = debugText});
}

// --- What the relay says

void VexaSyncInputClient::Handle(SyncMessage& message) {
    reconnections_ = 0;
    if (app_.VerboseRelay()) {
        Logger::LogCh(kMultiplayerLog, "Code", message.code, "sender", message.sender, "size",
                      message.payload.Unread().size());
    }
    switch (message.code) {
        case Codes::RESPONSE_PING:  // seen already, by the network thread
            return;
        case Codes::AUTHENTICATED:
            if (const auto welcome = TryRead<RelayWelcome>(message.payload)) {
                OnAuthenticated(*welcome);
            }
            return;
        case Codes::NO_LONGER_JOINABLE:
            return OnClosed("NO_LONGER_JOINABLE");
        case Codes::ROOM_ALREADY_FINISHED:
            return OnClosed("ROOM_ALREADY_FINISHED");
        default:
            break;
    }
    // Messages come early, as others may already play and talk while this level still loads.
    if (!stream_.Reader() && !stream_.FramesStopped()) {
        Logger::WarnCh(kMultiplayerLog, "Not expecting code", message.code);
        return;
    }
    stream_.Handle(message);
    if (message.code != Codes::SYNC_HISTORY || !connection_) return;
    constexpr int kShortestPingInterval = 101;
    const auto& settings = app_.GameData().multiplayerConfig;
    const int pingMs = settings ? settings->multiplayerPingMs : 0;
    if (pingMs >= kShortestPingInterval) connection_->SetPingInterval(pingMs);
}

void VexaSyncInputClient::OnAuthenticated(const RelayWelcome& welcome) {
    authenticated_ = true;
    joinInfo_.userNumber = welcome.userId;
    if (!initCallback_) {
        if (stream_.Reader()) stream_.Catchup();
        return;
    }
    Logger::LogCh(kMultiplayerLog, "Authencated, UserId:", welcome.userId);
    try {
        room_->setup = ReadNetworkSetup(welcome.setup, app_);
    } catch (const OtherVersionError&) {
        FailInit(InitFailure::OtherVersion);
        return;
    } catch (const Error& error) {
        Logger::WarnCh(kMultiplayerLog, "Broken setup:", error);
        FailInit(InitFailure::NotReached);
        return;
    }
    std::exchange(initCallback_, nullptr)(room_->setup, welcome.userId, InitFailure::None);
}

void VexaSyncInputClient::OnClosed(const char* reason) {
    Logger::WarnCh(kMultiplayerLog, reason, "received from server");
    if (stream_.FramesStopped()) return OnNothingMoreToCome();
    if (IInputSyncReaderDelegate* reader = stream_.Reader()) {
        reader->OnFramesResumeFailed(false);
    } else if (!FailInit(InitFailure::MatchIsOver)) {
        RaiseIncident(ErrorCodes::MultiplayerComms, reason);
    }
}

// The relay may go after the end of the match, but who waits for the next has to know.
void VexaSyncInputClient::OnNothingMoreToCome() {
    if (stream_.Reader()) stream_.Reader()->OnFramesStopped(-1);
}

// Tells who waits for the match that there is none; false when nobody does.
bool VexaSyncInputClient::FailInit(InitFailure failure) {
    const InitCallback callback = std::exchange(initCallback_, nullptr);
    if (!callback) return false;
    Stop();
    callback(nullptr, 0, failure);
    return true;
}

}  // namespace grindle
