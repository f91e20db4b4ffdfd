#include "net/match/photon/photon_multiplayer_matchmaking.h"

#include <algorithm>
#include <atomic>
#include <cctype>
#include <utility>

#include "config/gameplay/gameplay_settings.h"
#include "config/meta/arenas.h"
#include "config/root/game_config.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "foundation/random/qz_random.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "multiplayer";
constexpr const char* kLobby = "game";
constexpr const char* kPluginName = "InputLockstepPlugin";

// The properties of our rooms. The last two can be searched for.
constexpr const char* kSetup = "setup";
constexpr const char* kName = "name";
constexpr const char* kTrophies = "C0";
constexpr const char* kArena = "C1";

// For the whole process, because the service may still know the names of an earlier login.
std::atomic<int> namesUsed{0};
std::atomic<bool> hasCreatedRoom{false};

template <class T>
const T* Find(const PhotonProperties& properties, const char* key) {
    const auto found = properties.find(key);
    return found == properties.end() ? nullptr : std::get_if<T>(&found->second);
}

// The service knows no other way to give a filter its values.
std::string QuotedForFilter(std::string_view text) {
    std::string quoted = "\"";
    for (const char c : text) quoted.append(c == '"' ? 2 : 1, c);
    return quoted + '"';
}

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

const GameplaySettings& GameplayOf(const GameConfig& config) {
    static const GameplaySettings kNone;
    return config.GameplaySettings ? *config.GameplaySettings : kNone;
}

}  // namespace

PhotonMultiplayerMatchmaking::PhotonMultiplayerMatchmaking(IMatchApp& app,
                                                           const IMatchPlayer& player,
                                                           IPhotonClient& photon,
                                                           PhotonHosting hosting)
    : app_(app),
      player_(player),
      photon_(photon),
      hosting_(std::move(hosting)),
      writer_(app, photon, *this, [this] { return RejoinLastRoom(); }) {
    photon_.SetListener(this);
    regionTask_ = app_.TaskletRunner().StartTasklet(region_.Detect(nullptr));
}

PhotonMultiplayerMatchmaking::~PhotonMultiplayerMatchmaking() {
    for (const TaskletPtr& task : {regionTask_, roomsTask_, requestTask_}) {
        app_.TaskletRunner().StopTasklet(task);
    }
    Stop();
    photon_.SetListener(nullptr);
}

void PhotonMultiplayerMatchmaking::Disconnect() {
    Logger::LogCh(kChannel, "Disconnect...");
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

// --- Rooms

RoomPtr PhotonMultiplayerMatchmaking::MakeRoom(const PhotonRoom& room) const {
    const auto made = std::make_shared<MultiplayerRoom>(
        MultiplayerRoom{.id = room.id, .maxPlayers = room.maxPlayers});
    const auto* setup = Find<std::vector<uint8_t>>(room.properties, kSetup);
    if (!setup) return made;
    try {
        made->setup =
            std::make_shared<WorldSetupTO>(*FromBytes<WorldSetupTO>(*setup, &app_.Config().Root()));
    } catch (const Error& error) {  // somebody else's room
        Logger::WarnCh(kChannel, "Broken setup of room", room.id, error);
        return made;
    }
    if (const auto* name = Find<std::string>(room.properties, kName)) made->name = *name;
    made->playerCount = room.playerCount;
    return made;
}

RoomPtr PhotonMultiplayerMatchmaking::CurrentRoom() {
    const std::optional<PhotonRoom> room = photon_.CurrentRoom();
    if (!room) {
        currentRoom_ = nullptr;
    } else if (!currentRoom_ || currentRoom_->id != room->id) {
        currentRoom_ = MakeRoom(*room);
    }
    return currentRoom_;
}

std::shared_ptr<const MultiplayerRoomsResult> PhotonMultiplayerMatchmaking::GetRooms() {
    const auto result = std::make_shared<MultiplayerRoomsResult>();
    roomsTask_ = app_.TaskletRunner().StartTasklet(ListRooms(result));
    return result;
}

Routine PhotonMultiplayerMatchmaking::ListRooms(std::shared_ptr<MultiplayerRoomsResult> result) {
    co_await EnsureConnected(false);
    if (photon_.State() == PhotonState::Ready && photon_.Lobby() != kLobby) {
        photon_.JoinLobby(kLobby);
        while (photon_.State() == PhotonState::Ready && photon_.Lobby().empty()) {
            co_await NextFrame{};
        }
    }
    if (photon_.State() == PhotonState::Ready) {
        for (const PhotonRoom& room : photon_.Rooms()) result->rooms.push_back(MakeRoom(room));
    } else {
        Logger::WarnCh(kChannel, "Failed to connect. Can't view rooms");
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
    if (info.roomToJoin && info.roomToJoin == CurrentRoom()) {  // the next match, same players
        const auto result = std::make_shared<MultiplayerRoomResult>();
        currentRoom_->setup = info.setup;
        result->result = RoomResult::Success;
        result->room = currentRoom_;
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
    co_await EnsureConnected(offline);
    if (photon_.State() == PhotonState::Ready) {
        photon_.CreateRoom(GetCreateRoomOptions(), kLobby);
        hasCreatedRoom = true;
    } else {
        Answer(RoomResult::FailedDueToConnection);
    }
}

Routine PhotonMultiplayerMatchmaking::Join(RoomPtr room) {
    co_await EnsureConnected(false);
    if (photon_.State() != PhotonState::Ready) {
        Logger::WarnCh(kChannel, "Failed to connect. Can't join room");
        Answer(RoomResult::FailedDueToConnection);
        co_return;
    }
    if (room && room == lastRoom_) {
        Logger::LogCh(kChannel, "Rejoining room:", room->name, room->id);
        app_.ShowProgress("Resuming...");
        photon_.RejoinRoom(room->id);
        co_return;
    }
    lastRoom_ = nullptr;
    if (room) {
        Logger::LogCh(kChannel, "Joining room:", room->name, room->id);
        app_.ShowProgress("Joining room... ");
        photon_.JoinRoom(room->id);
    } else {
        app_.ShowProgress("Finding matches...");
        photon_.JoinRandomRoom(ExpectedMaxPlayers(), kLobby, GetOpponentsFilter());
    }
}

std::string PhotonMultiplayerMatchmaking::GetOpponentsFilter() const {
    const TrophyRange opponents = GetOpponents(player_, app_.Config());
    const std::string trophies = kTrophies;
    return trophies + " >= " + std::to_string(opponents.lower) + " and " + trophies +
           " <= " + std::to_string(opponents.upper) + " and " + kArena +
           " == " + QuotedForFilter(awaitedSetup_->arena_id);
}

int PhotonMultiplayerMatchmaking::ExpectedMaxPlayers() const {
    int players = MaxPlayersOf(awaitedSetup_.get());
    if (awaitedSetup_->devMaxPlayers >= 1)
        players = std::min(awaitedSetup_->devMaxPlayers, players);
    return static_cast<uint8_t>(players + GameplayOf(app_.Config()).photonMaxPlayersCountAdd);
}

PhotonRoomOptions PhotonMultiplayerMatchmaking::GetCreateRoomOptions() const {
    QZRandom random(static_cast<int>(app_.GetClock().SteadyNow().time_since_epoch().count()));
    std::string name = player_.Name();
    if (name.empty()) {
        name = "Room" + std::to_string(random.Range(0, 10'000'000));
    } else if (hasCreatedRoom) {
        name += std::to_string(random.Range(0, 1000));
    }
    Logger::LogCh(kChannel, "Create game (" + name + ")", awaitedSetup_->level_id,
                  "trophies:", player_.Trophies());
    const Bytes setup = awaitedSetup_->ToBytes();
    const GameplaySettings& settings = GameplayOf(app_.Config());
    return {.maxPlayers = ExpectedMaxPlayers(),
            .playerTtlMs = settings.multiplayerPlayerReserveTimeSecs * 1000,
            .emptyRoomTtlMs = settings.multiplayerEmptyRoomReserveTimeSecs * 1000,
            .plugins = {kPluginName},
            .properties = {{kSetup, std::vector<uint8_t>(setup.begin(), setup.end())},
                           {kName, name},
                           {kTrophies, player_.Trophies()},
                           {kArena, awaitedSetup_->arena_id}}};
}

// --- The connection

Routine PhotonMultiplayerMatchmaking::EnsureConnected(bool offline) {
    if (hosting_.server == PhotonHosting::Server::Offline) offline = true;
    while (photon_.State() == PhotonState::Changing) co_await NextFrame{};
    if (photon_.State() == PhotonState::Ready && photon_.OfflineMode() != offline) {
        Logger::LogCh(kChannel,
                      "Disconnecting because offline modes doesn't match requested:", offline);
        photon_.Disconnect();
        while (photon_.State() != PhotonState::Disconnected) co_await NextFrame{};
    }
    if (photon_.State() == PhotonState::Ready) co_return;

    if (!offline) app_.ShowProgress("Connecting...");
    if (!offline && hosting_.server == PhotonHosting::Server::Cloud) {
        co_await region_.Detect([this](const ServiceCall& failed) {
            app_.OnNetworkIncident({.code = NetworkIncident::PhotonDisconnected,
                                    .friendlyText = "Disconnected from server.",
                                    .debugText = failed.ErrorText()});
        });
    }
    photon_.Connect(GetConnectOptions(offline));
    constexpr std::chrono::seconds kLongest{15};
    const SteadyTime start = app_.GetClock().SteadyNow();
    while (photon_.State() == PhotonState::Changing &&
           app_.GetClock().SteadyNow() - start < kLongest) {
        co_await NextFrame{};
    }
}

PhotonConnectOptions PhotonMultiplayerMatchmaking::GetConnectOptions(bool offline) {
    constexpr int kOwnServerPort = 5055;
    const GameConfig& config = app_.Config();
    const MultiplayerConfig* settings = config.multiplayerConfig.Get();
    const Replacements versions{{"engineVersion", "0.3.5"},
                                {"appVersion", "0.2.1.1514"},
                                {"cmsVersion", config.version},
                                {"gameplayVersion", GameplayOf(config).gameplayVersion},
                                {"division", player_.Division().id}};
    PhotonConnectOptions options{
        .offline = offline,
        .gameVersion =
            GetLobby(player_, config, settings ? settings->photonLobbyFormat : "", versions),
        .playerName = player_.Varnel() + std::to_string(++namesUsed),
        .useTcp = player_.Mode() == MultiplayerMode::PhotonTcp};
    Logger::LogCh(kChannel, "Connect:", options.gameVersion, "offlineMode:", offline);
    if (offline) return options;
    switch (hosting_.server) {
        case PhotonHosting::Server::EU:
            options.serverAddress = hosting_.euAddress;
            break;
        case PhotonHosting::Server::US:
            options.serverAddress = hosting_.usAddress;
            break;
        case PhotonHosting::Server::Local:
            options.serverAddress = "127.0.0.1";
            break;
        default:
            options.region = GetCloudRegion();
            options.applicationId = settings && !settings->multiplayerPhotonAppId.empty()
                                        ? settings->multiplayerPhotonAppId
                                        : hosting_.applicationId;
            return options;
    }
    options.serverPort = kOwnServerPort;
    return options;
}

// The service has names of its own for regions.
std::string PhotonMultiplayerMatchmaking::GetCloudRegion() const {
    std::string region = "eu";
    const auto& settings = app_.Config().multiplayerConfig;
    if (!settings) return region;
    for (const auto& entry : settings->vexaSyncToPhotonRegionMap) {
        if (entry->key != region_.Region() || entry->key.empty()) continue;
        std::string name = entry->value;
        std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
        if (!name.empty() && name != "none") region = name;
    }
    return region;
}

// --- What the service reports

void PhotonMultiplayerMatchmaking::OnConnectFailed(const std::string& cause) {
    Logger::WarnCh(kChannel, "OnFailedToConnectToPhoton", cause);
}

void PhotonMultiplayerMatchmaking::OnConnectionLost(int cause) {
    constexpr int kClientTimeout = 1040;
    constexpr int kServerTimeout = 1041;
    Answer(RoomResult::FailedDueToConnection);
    const bool isTimeout = cause == kClientTimeout || cause == kServerTimeout;
    app_.OnNetworkIncident({.code = isTimeout ? NetworkIncident::PhotonDisconnected
                                              : NetworkIncident::MultiplayerComms,
                            .friendlyText = "Disconnected from server.",
                            .debugText = "OnConnectionFail " + std::to_string(cause),
                            .critical = !isTimeout});
}

void PhotonMultiplayerMatchmaking::OnUnexpected(const char* report) {
    Stop();
    Logger::ErrorCh(kChannel, NetworkIncident::MultiplayerComms, "Not expecting", report);
}

void PhotonMultiplayerMatchmaking::OnRoomJoined() {
    if (!awaited_) return OnUnexpected("OnJoinedRoom()");
    lastRoom_ = CurrentRoom();
    Answer(RoomResult::Success);
}

void PhotonMultiplayerMatchmaking::OnRoomFailed(std::optional<int> code) {
    constexpr int kNoCode = -9999;
    Logger::LogCh(kChannel, "GetRoomFailResult, photon errorCode:", code.value_or(kNoCode));
    if (!Answer(ResultOf(code.value_or(kNoCode)))) OnUnexpected("OnPhotonJoinRoomFailed()");
}

// Nobody waits for such a player yet, so he opens the room that the next one finds.
void PhotonMultiplayerMatchmaking::OnRandomJoinFailed() {
    if (!awaited_) return OnUnexpected("OnPhotonRandomJoinFailed()");
    StartRequest(Create(false));
}

}  // namespace grindle
