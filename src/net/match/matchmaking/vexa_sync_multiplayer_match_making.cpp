#include "net/match/matchmaking/vexa_sync_multiplayer_match_making.h"

#include <algorithm>
#include <cmath>

#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "foundation/logging/logger.h"
#include "foundation/random/guid.h"
#include "foundation/text/base64.h"
#include "net/match/contract/network_setup.h"
#include "net/match/matchmaking/searched_match.h"
#include "net/match/protocol/multiplayer_log.h"
#include "net/match/services/encoded_records.h"
#include "net/match/services/services.h"

namespace grindle {
namespace {

constexpr double kLongestSearch = 25;  // seconds until he hears that there is no answer

RoomPtr MakeRoom(const GetRoomsResponseItem& item, const IMatchApp& app) {
    const SetupPtr setup = ReadNetworkSetup(item.levelSetup, app);
    return std::make_shared<MultiplayerRoom>(
        MultiplayerRoom{.id = item.roomId,
                        .maxPlayers = MaxPlayersOf(setup.get()),
                        .playerCount = static_cast<int>(item.players.size()),
                        .setup = setup});
}

// The players write what is in the list, so one of them must not spoil it for all.
RoomPtr TryMakeRoom(const GetRoomsResponseItem& item, const IMatchApp& app) {
    try {
        return MakeRoom(item, app);
    } catch (const OtherVersionError&) {  // as on each day with newer data
        return nullptr;
    } catch (const Error& error) {
        Logger::WarnCh(kMultiplayerLog, "Room", item.roomId, "is left out:", error);
        return nullptr;
    }
}

}  // namespace

VexaSyncMultiplayerMatchMaking::VexaSyncMultiplayerMatchMaking(IMatchApp& app,
                                                               const IMatchPlayer& player)
    : app_(app), player_(player) {
    regionTask_ = app_.TaskletRunner().StartTasklet(region_.Detect(nullptr));
}

VexaSyncMultiplayerMatchMaking::~VexaSyncMultiplayerMatchMaking() {
    for (const TaskletPtr& task : {regionTask_, roomsTask_}) {
        app_.TaskletRunner().StopTasklet(task);
    }
    Disconnect();
}

void VexaSyncMultiplayerMatchMaking::Disconnect() {
    app_.TaskletRunner().StopTasklet(std::exchange(request_, nullptr));
    StopActive();
}

void VexaSyncMultiplayerMatchMaking::StopActive() {
    if (active_) std::exchange(active_, nullptr)->Stop();
}

// A writer is stopped even if it is the same one, as it may be on its way into another match.
void VexaSyncMultiplayerMatchMaking::Activate(IInputSyncWriter& writer) {
    StopActive();
    active_ = &writer;
}

RoomPtr VexaSyncMultiplayerMatchMaking::CurrentRoom() {
    if (active_ == &online_) return online_.Room();
    if (active_ == &offline_) return offline_.Room();
    return nullptr;
}

// --- Requests

std::shared_ptr<const MultiplayerRoomResult> VexaSyncMultiplayerMatchMaking::Start(
    Routine routine, const RoomRequest::Result& result) {
    app_.TaskletRunner().StopTasklet(std::exchange(request_, nullptr));
    request_ = app_.TaskletRunner().StartTasklet(std::move(routine));
    return result;
}

std::shared_ptr<const MultiplayerRoomResult> VexaSyncMultiplayerMatchMaking::CreateRoom(
    const CreateRoomInfo& info) {
    const auto result = std::make_shared<MultiplayerRoomResult>();
    if (info.offlineMode) return Start(CreateOffline(RoomRequest(result), info.setup), result);
    return Start(QuickMatch(result, info.setup, false), result);
}

std::shared_ptr<const MultiplayerRoomResult> VexaSyncMultiplayerMatchMaking::JoinRoom(
    const JoinRoomInfo& info) {
    const auto result = std::make_shared<MultiplayerRoomResult>();
    if (info.spectate) return Start(Spectate(RoomRequest(result), info.roomToJoin), result);
    if (info.roomToJoin && info.roomToJoin != nextRoom_) {
        return Start(JoinGivenRoom(RoomRequest(result), info), result);
    }
    return Start(QuickMatch(result, info.setup, info.roomToJoin == nextRoom_), result);
}

bool VexaSyncMultiplayerMatchMaking::ForceRejoinRoom(const MatchJoinInfoTO& joinInfo) {
    Activate(online_);
    online_.SetRoom(joinInfo, player_.Mode() == MultiplayerMode::VexaSyncTcp);
    return true;
}

Routine VexaSyncMultiplayerMatchMaking::CreateOffline(RoomRequest request, SetupPtr setup) {
    Activate(offline_);
    offline_.SetRoom(setup);
    for (int i = 0; i < 3; ++i) co_await NextFrame{};
    request->result = RoomResult::Success;
}

Routine VexaSyncMultiplayerMatchMaking::Spectate(RoomRequest request, RoomPtr room) {
    Activate(spectator_);
    spectator_.SetRoom(room);
    co_await NextFrame{};
    request->result = RoomResult::Success;
}

Routine VexaSyncMultiplayerMatchMaking::JoinGivenRoom(RoomRequest request, JoinRoomInfo info) {
    constexpr int kNoLongerAvailable = 2001;
    Activate(online_);
    const ArenaTemplate* arena = info.setup ? info.setup->arena() : nullptr;
    JoinMatchRequest body;
    body.varnel = player_.Varnel();
    body.roomId = info.roomToJoin->id;
    body.profile = ToBase64(player_.CreateWorldPlayerTO(arena));
    body.trophies = player_.Trophies();
    const auto call =
        std::make_shared<GameWebService::Request>(app_.Services().matchmakingUrl + "/join", &body);
    call->secondsGiven = kLongestSearch;
    co_await app_.WebService().SendRequest(call);
    const FoundMatch match(*call, app_);  // he takes what is played there
    const bool mayEnter = player_.MayEnter(match.joinInfo.roomId);
    request->result = call->responseCode == kNoLongerAvailable ? RoomResult::Unavailable
                      : mayEnter                               ? match.result
                                                               : RoomResult::LastMatchGoesOn;
    if (request->result == RoomResult::Success) Enter(match);
}

Routine VexaSyncMultiplayerMatchMaking::QuickMatch(RoomRequest::Result result, SetupPtr setup,
                                                   bool withSameOpponents) {
    const RoomRequest request(result);
    Activate(online_);
    Routine detection = region_.Detect([result](const GameWebService::Request& failed) {
        // An answer that is not the service's own is a matter of the player's connection.
        result->result =
            failed.HasResponseError() ? FailureOf(failed) : RoomResult::FailedDueToConnection;
    });
    co_await std::move(detection);
    if (region_.Region().empty()) co_return;

    // Rooms may be prepared: one request of a stranger says what is played there, and he never has
    // to come. Whoever is turned away looks in a lobby beside it, and meets all others there who
    // were. The last lobby is one that no stranger can have prepared.
    constexpr int kMostTries = 5;
    QuickMatchRequest body = Describe(*setup, withSameOpponents);
    const std::string lobby = body.shard;
    double pause = 1;
    // Who misses the next match with the same players has no second press for it.
    constexpr std::chrono::seconds kSoon(5);
    bool mayAskAgain = withSameOpponents;
    for (int triesLeft = kMostTries; triesLeft > 0; --triesLeft) {
        const auto call = std::make_shared<GameWebService::Request>(
            app_.Services().matchmakingUrl + "/quick", &body);
        call->secondsGiven = kLongestSearch;
        const SteadyTime asked = app_.GetClock().SteadyNow();
        co_await app_.WebService().SendRequest(call);
        const bool hasFailed =
            call->HasResponseError() && app_.GetClock().SteadyNow() - asked < kSoon;
        if (hasFailed && std::exchange(mayAskAgain, false)) {
            co_await RealSeconds{pause};
            continue;
        }
        const FoundMatch match(*call, app_);
        result->result = match.result;
        if (match.joinInfo.roomId.empty()) co_return;
        if (IsWanted(match, *setup)) co_return Enter(match);
        result->result = player_.MayEnter(match.joinInfo.roomId) ? RoomResult::NoneFits
                                                                 : RoomResult::LastMatchGoesOn;
        body.shard = lobby + "-" + (triesLeft > 2 ? match.joinInfo.roomId : NewGuid());
        if (triesLeft > 1) co_await RealSeconds{pause};
        pause *= 2;
    }
}

QuickMatchRequest VexaSyncMultiplayerMatchMaking::Describe(const WorldSetupTO& setup,
                                                           bool withSameOpponents) const {
    const GameConfig& config = app_.GameData();
    const LevelRuleTemplate* rules = setup.level() ? setup.level()->ruleset() : nullptr;
    const RatingWindow opponents = GetOpponents(player_, config);
    const float pause =
        config.GameplaySettings ? config.GameplaySettings->nextMatchWaitTimeSecs : 0;
    const MatchJoinInfoTO* lastMatch = withSameOpponents ? online_.JoinInfo() : nullptr;

    QuickMatchRequest body;
    body.varnel = player_.Varnel();
    body.shard =
        GetLobby(player_, config,
                 config.multiplayerConfig ? config.multiplayerConfig->vexaSyncShardFormat : "",
                 {{"arena", setup.arena_id}, {"tournament", setup.tournament_id}});
    body.mmr = player_.Trophies();
    body.mmrLowerBound = opponents.lowest;
    body.mmrUpperBound = opponents.highest;
    body.region = region_.Region();
    body.postMatchDuration = std::max(1, static_cast<int>(std::floor(pause * 1000)));
    body.hideRoomAfter = rules ? rules->hideRoomTimeSeconds * 1000 : 0;
    body.maxPlayers = MaxPlayersOf(&setup);
    body.levelSetup = ToBase64(setup);
    if (lastMatch && lastMatch->authPayload) body.lastPayload = ToBase64(*lastMatch->authPayload);
    body.profile = ToBase64(player_.CreateWorldPlayerTO(setup.arena()));
    Logger::InfoCh(kMultiplayerLog, "Sending world setup:", TesselJson::Serialize(&setup),
                   "lobbyString =", body.shard, "profile:", body.profile.size());
    return body;
}

bool VexaSyncMultiplayerMatchMaking::IsWanted(const FoundMatch& match,
                                              const WorldSetupTO& search) const {
    const std::string& room = match.joinInfo.roomId;
    return match.result == RoomResult::Success && !refusedRooms_.contains(room) &&
           player_.MayEnter(room) && IsAnswerTo(search, *match.joinInfo.setup, app_.GameData());
}

void VexaSyncMultiplayerMatchMaking::Enter(const FoundMatch& match) {
    online_.SetRoom(match.joinInfo, player_.Mode() == MultiplayerMode::VexaSyncTcp);
}

// --- Rooms

std::shared_ptr<const MultiplayerRoomsResult> VexaSyncMultiplayerMatchMaking::GetRooms() {
    const SteadyTime now = app_.GetClock().SteadyNow();
    const bool isAsking = roomsTask_ && !roomsTask_->Finished();
    if (!isAsking && (!roomsAskedFor_ || now - *roomsAskedFor_ > std::chrono::seconds(1))) {
        roomsAskedFor_ = now;
        roomsTask_ = app_.TaskletRunner().StartTasklet(UpdateRooms());
    }
    const auto result = std::make_shared<MultiplayerRoomsResult>();
    result->rooms = rooms_;
    result->answer = roomsAnswer_;
    result->completed = true;
    return result;
}

Routine VexaSyncMultiplayerMatchMaking::UpdateRooms() {
    const auto call =
        std::make_shared<GameWebService::Request>(app_.Services().multiplayerUrl + "/active-rooms");
    co_await app_.WebService().SendRequest(call);
    roomsAnswer_ = RoomsAnswer::Missing;
    if (call->HasResponseError()) co_return;
    try {
        // The answer is a bare list, and records are objects.
        const std::string text = R"({"rooms":)" + call->responseString + "}";
        const auto answer = TesselJson::Deserialize<GetRoomsResponse>(text);
        std::vector<RoomPtr> rooms;
        for (const auto& item : answer->rooms) {
            if (RoomPtr room = item ? TryMakeRoom(*item, app_) : nullptr) rooms.push_back(room);
        }
        std::ranges::sort(rooms, {}, [](const RoomPtr& room) { return room->id; });
        rooms_ = std::move(rooms);
        roomsAnswer_ = RoomsAnswer::Here;
    } catch (const Error& error) {
        Logger::WarnCh(kMultiplayerLog, error);
    }
}

}  // namespace grindle
