#include "net/match/photon/photon_multiplayer_matchmaking.h"

#include <atomic>
#include <utility>

#include "config/root/game_config.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "foundation/random/qz_random.h"
#include "net/match/photon/photon_rooms.h"
#include "net/match/protocol/multiplayer_log.h"

namespace grindle {
namespace {

// Counts for the whole process, as the rooms of one player get different names.
std::atomic<bool> hasCreatedRoom{false};

RoomResult ResultOf(int code) {
    switch (code) {
        case 32758:  // does not exist
        case 32764:  // closed
            return RoomResult::Unavailable;
        case 32765:
            return RoomResult::Full;
        case 32766:
            return RoomResult::AlreadyExists;
        default:
            return RoomResult::Unknown;
    }
}

}  // namespace

PhotonMultiplayerMatchmaking::PhotonMultiplayerMatchmaking(IMatchApp& app,
                                                           const IMatchPlayer& player,
                                                           IPhotonClient& photon,
                                                           PhotonHosting hosting)
    : app_(app),
      player_(player),
      photon_(photon),
      connector_(app, player, photon, std::move(hosting)),
      writer_(app, photon, *this, [this] { return RejoinLastRoom(); }) {
    photon_.SetListener(this);
    regionTask_ = app_.TaskletRunner().StartTasklet(connector_.region.Detect(nullptr));
}

PhotonMultiplayerMatchmaking::~PhotonMultiplayerMatchmaking() {
    for (const TaskletPtr& task : {regionTask_, roomsTask_, requestTask_}) {
        app_.TaskletRunner().StopTasklet(task);
    }
    Stop();
    photon_.SetListener(nullptr);
}

void PhotonMultiplayerMatchmaking::Disconnect() {
    Logger::LogCh(kMultiplayerLog, "Disconnect...");
    app_.TaskletRunner().StopTasklet(std::exchange(requestTask_, nullptr));
    Answer(RoomResult::FailedDueToConnection);
    photon_.Disconnect();
}

void PhotonMultiplayerMatchmaking::Stop() {
    writer_.Stop();
    Disconnect();
}

void PhotonMultiplayerMatchmaking::OnAppPaused() {
    if (!photon_.OfflineMode()) Disconnect();
}

RoomPtr PhotonMultiplayerMatchmaking::CurrentRoom() {
    const std::optional<PhotonRoom> room = photon_.CurrentRoom();
    if (!room) {
        currentRoom_ = nullptr;
    } else if (!currentRoom_ || currentRoom_->id != room->id) {
        currentRoom_ = PhotonRooms::Read(*room, app_);
    }
    return currentRoom_;
}

std::shared_ptr<const MultiplayerRoomsResult> PhotonMultiplayerMatchmaking::GetRooms() {
    if (!rooms_ || rooms_->completed) {
        rooms_ = std::make_shared<MultiplayerRoomsResult>();
        roomsTask_ = app_.TaskletRunner().StartTasklet(ListRooms(rooms_));
    }
    return rooms_;
}

Routine PhotonMultiplayerMatchmaking::ListRooms(std::shared_ptr<MultiplayerRoomsResult> result) {
    co_await connector_.EnsureConnected(false);
    if (photon_.State() == PhotonState::Ready && photon_.Lobby() != PhotonRooms::kLobby) {
        photon_.JoinLobby(PhotonRooms::kLobby);
        while (photon_.State() == PhotonState::Ready && photon_.Lobby().empty()) {
            co_await NextFrame{};
        }
    }
    if (photon_.State() == PhotonState::Ready) {
        for (const PhotonRoom& room : photon_.Rooms()) {
            result->rooms.push_back(PhotonRooms::Read(room, app_));
        }
        result->answer = RoomsAnswer::Here;
    } else {
        result->answer = RoomsAnswer::Missing;
        Logger::WarnCh(kMultiplayerLog, "Failed to connect. Can't view rooms");
    }
    result->completed = true;
}

// --- Into a room

PhotonMultiplayerMatchmaking::Result PhotonMultiplayerMatchmaking::Expect(const SetupPtr& setup) {
    if (photon_.CurrentRoom()) throw InvalidOperationError("Already in room.");
    if (awaited_) throw InvalidOperationError("Already awaiting room join / create.");
    awaited_ = std::make_shared<MultiplayerRoomResult>();
    awaitedSetup_ = setup;
    app_.SendAnalyticEvent("connection.attempt", {{"attributes:app_funnel_page", "PVP"}});
    return awaited_;
}

bool PhotonMultiplayerMatchmaking::Answer(RoomResult value) {
    const Result result = std::exchange(awaited_, nullptr);
    if (!result) return false;
    result->result = value;
    result->room = CurrentRoom();
    result->completed = true;
    return true;
}

void PhotonMultiplayerMatchmaking::StartRequest(Routine routine) {
    app_.TaskletRunner().StopTasklet(std::exchange(requestTask_, nullptr));
    requestTask_ = app_.TaskletRunner().StartTasklet(std::move(routine));
}

std::shared_ptr<const MultiplayerRoomResult> PhotonMultiplayerMatchmaking::CreateRoom(
    const CreateRoomInfo& info) {
    const Result result = Expect(info.setup);
    StartRequest(Create(info.offlineMode));
    return result;
}

std::shared_ptr<const MultiplayerRoomResult> PhotonMultiplayerMatchmaking::JoinRoom(
    const JoinRoomInfo& info) {
    // The current room stands for the next match with its players: all play what the room says.
    if (info.roomToJoin && info.roomToJoin == CurrentRoom()) {
        currentRoom_ = nullptr;  // as others may have changed it
        const auto result = std::make_shared<MultiplayerRoomResult>();
        result->result = RoomResult::Success;
        result->room = CurrentRoom();
        result->completed = true;
        return result;
    }
    const Result result = Expect(info.setup);
    StartRequest(Join(info.roomToJoin));
    return result;
}

std::shared_ptr<const MultiplayerRoomResult> PhotonMultiplayerMatchmaking::RejoinLastRoom() {
    if (!lastRoom_) throw InvalidOperationError("No previous room to join");
    return JoinRoom({.setup = lastRoom_->setup, .roomToJoin = lastRoom_});
}

Routine PhotonMultiplayerMatchmaking::Create(bool offline) {
    lastRoom_ = nullptr;
    co_await connector_.EnsureConnected(offline);
    if (photon_.State() == PhotonState::Ready) {
        const std::string name = NameRoom();
        Logger::LogCh(kMultiplayerLog, "Create game (" + name + ")", awaitedSetup_->level_id);
        photon_.CreateRoom(PhotonRooms::Describe(*awaitedSetup_, player_, app_.GameData(), name),
                           PhotonRooms::kLobby);
    } else {
        Answer(RoomResult::FailedDueToConnection);
    }
}

Routine PhotonMultiplayerMatchmaking::Join(RoomPtr room) {
    co_await connector_.EnsureConnected(false);
    if (photon_.State() != PhotonState::Ready) {
        Logger::WarnCh(kMultiplayerLog, "Failed to connect. Can't join room");
        Answer(RoomResult::FailedDueToConnection);
        co_return;
    }
    if (room && room == lastRoom_) {
        Logger::LogCh(kMultiplayerLog, "Rejoining room:", room->name, room->id);
        app_.ShowProgress("hud-resuming");
        photon_.RejoinRoom(room->id);
        co_return;
    }
    lastRoom_ = nullptr;
    if (room) {
        Logger::LogCh(kMultiplayerLog, "Joining room:", room->name, room->id);
        app_.ShowProgress("match-joining");
        photon_.JoinRoom(room->id);
    } else {
        app_.ShowProgress("match-searching");
        const WorldSetupTO& setup = *awaitedSetup_;
        photon_.JoinRandomRoom(PhotonRooms::ExpectedMaxPlayers(setup, app_.GameData()),
                               PhotonRooms::kLobby,
                               PhotonRooms::GetOpponentsFilter(setup, player_, app_.GameData()));
    }
}

std::string PhotonMultiplayerMatchmaking::NameRoom() const {
    QZRandom random(static_cast<int>(app_.GetClock().SteadyNow().time_since_epoch().count()));
    const std::string player = player_.Name();
    const bool isFirst = !hasCreatedRoom.exchange(true);
    if (player.empty()) return "Room" + std::to_string(random.Range(0, 10'000'000));
    return isFirst ? player : player + std::to_string(random.Range(0, 1000));
}

// --- What the service reports

void PhotonMultiplayerMatchmaking::OnConnectFailed(const std::string& cause) {
    Logger::WarnCh(kMultiplayerLog, "OnFailedToConnectToPhoton", cause);
}

void PhotonMultiplayerMatchmaking::OnConnectionLost(int cause) {
    constexpr int kClientTimeout = 1040;
    constexpr int kServerTimeout = 1041;
    Answer(RoomResult::FailedDueToConnection);
    const bool isTimeout = cause == kClientTimeout || cause == kServerTimeout;
    app_.OnNetworkIncident(
        {.code = isTimeout ? ErrorCodes::PhotonDisconnected : ErrorCodes::MultiplayerComms,
         .friendlyText = "Disconnected from server.",
         .debugText = "OnConnectionFail " + std::to_string(cause)});
}

void PhotonMultiplayerMatchmaking::OnUnexpected(const char* report) {
    Stop();
    Logger::ErrorCh(kMultiplayerLog, ErrorCodes::MultiplayerComms, "Not expecting", report);
}

void PhotonMultiplayerMatchmaking::OnRoomJoined() {
    if (!awaited_) return OnUnexpected("OnJoinedRoom()");
    currentRoom_ = nullptr;  // an earlier one may have had the same name
    lastRoom_ = CurrentRoom();
    Answer(RoomResult::Success);
}

void PhotonMultiplayerMatchmaking::OnRoomFailed(std::optional<int> code) {
    constexpr int kNoCode = -9999;
    Logger::LogCh(kMultiplayerLog, "GetRoomFailResult, photon errorCode:", code.value_or(kNoCode));
    if (!Answer(ResultOf(code.value_or(kNoCode)))) OnUnexpected("OnPhotonJoinRoomFailed()");
}

// No room waits for such a player yet, so he opens the one that the next finds.
void PhotonMultiplayerMatchmaking::OnRandomJoinFailed() {
    if (!awaited_) return OnUnexpected("OnPhotonRandomJoinFailed()");
    StartRequest(Create(false));
}

}  // namespace grindle
