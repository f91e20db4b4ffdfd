#include "meta/match/player_active_match.h"

#include <algorithm>
#include <utility>

#include "app/constants/app_config.h"
#include "app/signals/scene_signals.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/root/settings.h"
#include "config/rules/joining.h"
#include "engine/container/container.h"
#include "engine/math/chance.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "foundation/math/rounding.h"
#include "foundation/routines/tasklets.h"
#include "foundation/text/base64.h"
#include "foundation/text/percent_encoding.h"
#include "foundation/text/qz_lang.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_group.h"
#include "meta/match/match_report.h"
#include "meta/match/world_result.h"
#include "meta/meta_ui.h"
#include "meta/profile/player_profile.h"
#include "meta/tournaments/player_tournaments.h"
#include "net/backend/game/game_uploads.h"
#include "protostore/json/game_web_service.h"
#include "simulation/core/world_setup.h"

namespace grindle {
namespace {

constexpr const char* kRoom = "/room/";
constexpr double kLongestWait = 10;

// Reads what the service says of the room: nothing when it knows none. Throws when it has said
// nothing.
std::optional<RoomResponse> ReadRoom(const GameWebService::Request& answer) {
    constexpr int kNotFound = 404;
    if (answer.responseCode == kNotFound) return std::nullopt;
    if (answer.HasResponseError()) throw Error(answer.responseError);
    if (answer.responseString.empty()) return std::nullopt;
    return std::move(*answer.GetDeserializedResponse<RoomResponse>());
}

WorldResultTO ReadResult(const std::optional<RoomResponse>& room) {
    const auto bytes = FromBase64(room ? room->result : "");
    if (!bytes || bytes->empty()) throw Error("The room has no result.");
    return std::move(*FromBytes<WorldResultTO>(*bytes));
}

std::shared_ptr<GameWebService::Request> AskForRoom(const AppConfig& deployment,
                                                    const std::string& id) {
    auto request = std::make_shared<GameWebService::Request>(deployment.GAME_SERVICE_URL + kRoom +
                                                             PercentEncode(id));
    request->secondsGiven = kLongestWait;
    return request;
}

std::string HasEnded() {
    return QZLang::Tran("match-previous-ended", "Your previous match ended...");
}

}  // namespace

void PlayerActiveMatch::Inject(Container& scope) {
    web_ = scope.Find<GameWebService>();
    deployment_ = scope.Find<const AppConfig>();
    rejoin_ = scope.Find<RejoinLevelSignal>();
    scope.Get(ui_, tasklets_);
}

void PlayerActiveMatch::ForgetMatch() {
    if (!MatchJoinInfo()) return;
    Data().matchJoinInfo = nullptr;
}

void PlayerActiveMatch::ForgetAllMatches() {
    ForgetMatch();
    if (!Read().openMatches.empty()) Data().openMatches.clear();
}

// The record may be the one that is forgotten.
void PlayerActiveMatch::SettleMatch(const MatchJoinInfoTO& match) {
    SettleRoom(match);
    const std::string id = match.roomId;
    if (IsIn(id)) ForgetMatch();
    std::erase_if(Data().openMatches,
                  [&](const auto& open) { return !open || open->roomId == id; });
}

void PlayerActiveMatch::SettleRoom() {
    if (MatchJoinInfo()) SettleRoom(*MatchJoinInfo());
}

void PlayerActiveMatch::SettleRoom(const MatchJoinInfoTO& match) {
    if (match.roomId.empty()) return;
    auto& rooms = Data().settledRooms;
    std::erase_if(rooms,
                  [this](const auto& room) { return !room || !MayComeBackSince(room->timeMsecs); });
    SettledRoomTO& settled = *rooms.emplace_back(SettledRoomTO());
    settled.roomId = match.roomId;
    settled.timeMsecs = Profile().NowMs();
}

// Whether the player may still get into a room of that time. Later nobody leads him there, but a
// search may, as long as the match goes on, also where the data knows no way back.
bool PlayerActiveMatch::MayComeBackSince(int64_t timeMsecs) const {
    constexpr int64_t kLongestMatch = 10 * 60'000;
    const auto& config = OrDefault(Profile().Config().multiplayerConfig);
    return Profile().NowMs() - timeMsecs <=
           std::max(config.forceRejoinTimeFrameMsecs, kLongestMatch);
}

bool PlayerActiveMatch::IsSettled(const std::string& roomId) const {
    return std::ranges::any_of(Read().settledRooms, [&](const auto& room) {
        return room && room->roomId == roomId && MayComeBackSince(room->timeMsecs);
    });
}

// A kept match stays open: as the one to go back to while he plays alone, or else beside the new
// one.
void PlayerActiveMatch::MatchStarted(const WorldSetupTO& setup, const MatchJoinInfoTO* wayBack) {
    if (IsKept()) {
        if (!wayBack) return;
        Data().openMatches.push_back(std::move(Data().matchJoinInfo));
        Data().openMatches.back()->authPayload = std::nullopt;
    }
    ForgetMatch();  // whatever a tournament has counted of it is settled by now
    isKept_ = false;
    const LevelTemplate* level = setup.level();
    if (!wayBack || !level || level->offlineMode == YesNoAuto::Yes) return;
    if (IsSettled(wayBack->roomId)) return;  // its result came while he was on his way back
    std::erase_if(Data().openMatches,
                  [&](const auto& open) { return !open || open->roomId == wayBack->roomId; });
    MatchJoinInfoTO& match = Data().matchJoinInfo.Make();
    match = *wayBack;
    match.setup = setup;
    match.cmsVersion = Profile().Config().version;
    match.engineVersion = WorldSetup::VERSION;
    match.timeMsecs = Profile().NowMs();
}

void PlayerActiveMatch::CorrectTimes(const ClockStep& step) {
    if (!RecordOf(Profile()).activeMatch) return;
    for (auto& room : Data().settledRooms) {
        if (room) room->timeMsecs = step.Correct(room->timeMsecs);
    }
    for (auto& match : Data().openMatches) {
        if (match) match->timeMsecs = step.Correct(match->timeMsecs);
    }
    if (!MatchJoinInfo()) return;
    MatchJoinInfoTO& match = *Data().matchJoinInfo;
    match.timeMsecs = step.Correct(match.timeMsecs);
}

int PlayerActiveMatch::MostTrophiesForLeaving() const {
    const auto& config = Profile().Config().multiplayerConfig;
    const auto* setup = MatchJoinInfo() ? MatchJoinInfo()->setup.Get() : nullptr;
    const LevelTemplate* level = setup ? setup->level() : nullptr;
    const LevelSettingsTemplate* settings = level ? level->levelSettings() : nullptr;
    const bool costs =
        settings && settings->awardTrophies && config && config->loseMatchOnRejoinFail;
    if (!costs) return 0;
    const int most = config->forfeitTrophiesPenaltyMax - 1;  // the maximum itself is never drawn
    return CostOf(std::max(config->forfeitTrophiesPenaltyMin, most));
}

// The trophies that a penalty takes. Divisions go easy on beginners, and nobody pays more than he
// has.
int PlayerActiveMatch::CostOf(int penalty) const {
    const TrophyDivision* division = Profile().Arenas.TrophiesDivision();
    const float share = division ? division->losersTrophyMultiplier : 1;
    return std::min(RoundToInt(static_cast<float>(penalty) * share), Profile().Monies.Trophies());
}

bool PlayerActiveMatch::CanRejoinWith(const std::string& data, const std::string& rules) const {
    const auto& config = Profile().Config().multiplayerConfig;
    return MatchJoinInfo() && config &&
           CanRejoin(*MatchJoinInfo(), *config, UnixMsToDateTime(Profile().NowMs()), data, rules);
}

bool PlayerActiveMatch::ShouldTryRejoin() const {
    return rejoin_ && CanRejoinWith(Profile().Config().version, WorldSetup::VERSION) &&
           !IsSettled(MatchJoinInfo()->roomId);
}

// Whether the game has been renewed since the player was there; the match itself may go on.
bool PlayerActiveMatch::IsOutdated() const {
    return MatchJoinInfo() && !CanRejoinWith(Profile().Config().version, WorldSetup::VERSION) &&
           CanRejoinWith(MatchJoinInfo()->cmsVersion, MatchJoinInfo()->engineVersion);
}

bool PlayerActiveMatch::TryRejoin() {
    if (!ShouldTryRejoin()) return false;
    rejoin_->Dispatch();
    return true;
}

void PlayerActiveMatch::KeepMatch(const std::string& reason) {
    isKept_ = true;
    if (!reason.empty()) TellWhenMenuOpens(reason);
}

bool PlayerActiveMatch::IsOpenFor(const std::string& tournamentId) const {
    return std::ranges::any_of(Read().openMatches, [&](const auto& match) {
        return match && match->setup && match->setup->tournament_id == tournamentId;
    });
}

// --- How a match ended that he was not there to see

Routine PlayerActiveMatch::OnRejoinFailedTask() {
    if (!MatchJoinInfo()) co_return;
    const std::string id = MatchJoinInfo()->roomId;
    const auto request = AskForRoom(*deployment_, id);
    if (!deployment_->GAME_SERVICE_URL.empty()) co_await web_->SendRequest(request);
    if (!MatchJoinInfo() || MatchJoinInfo()->roomId != id) co_return;  // he plays another match
    std::optional<RoomResponse> room;
    try {
        room = ReadRoom(*request);
    } catch (const Error& error) {
        Logger::Info("Nobody knows how the match has ended:", error);
        KeepMatch(
            QZLang::Tran("match-unsettled", "Nobody could say yet how your last match has ended."));
        co_return;
    }
    try {
        OnRejoinedFinishedMatch(ReadResult(room));
    } catch (const Error& error) {
        Logger::Info("Rejoin failed and also failed to retrive match result. considered loss.",
                     error);
        ConsiderLostDueToMatchRejoinFail();
    }
}

void PlayerActiveMatch::AskForOpenMatches() {
    if (deployment_->GAME_SERVICE_URL.empty() || (asking_ && !asking_->Finished())) return;
    if (!OpenRooms().empty()) asking_ = tasklets_->StartTasklet(SettleOpenMatches());
}

std::vector<std::string> PlayerActiveMatch::OpenRooms() const {
    std::vector<std::string> rooms;
    for (const auto& match : Read().openMatches) {
        if (match) rooms.push_back(match->roomId);
    }
    if (IsKept()) rooms.push_back(MatchJoinInfo()->roomId);
    return rooms;
}

Routine PlayerActiveMatch::SettleOpenMatches() {
    constexpr double kLongestPause = 60;
    const Weak<PlayerActiveMatch> self(this);
    for (double pause = 10; !OpenRooms().empty(); pause = std::min(pause * 2, kLongestPause)) {
        co_await RealSeconds{pause};
        if (!self) co_return;
        const std::vector<std::string> rooms = OpenRooms();
        for (const std::string& id : rooms) {
            const auto request = AskForRoom(*deployment_, id);
            co_await web_->SendRequest(request);
            if (!self) co_return;
            std::optional<RoomResponse> room;
            try {
                room = ReadRoom(*request);
            } catch (const Error&) {
                continue;  // nobody has said anything
            }
            std::optional<WorldResultTO> result;
            try {
                result = ReadResult(room);
            } catch (const Error&) {
                result = std::nullopt;
            }
            SettleOpenMatch(id, result);
        }
    }
}

// A match without a result may still go on. When it cannot any more, it counts as lost for its
// tournament, as at the login; an arena's is forgotten.
void PlayerActiveMatch::SettleOpenMatch(const std::string& roomId,
                                        const std::optional<WorldResultTO>& result) {
    const auto& open = Read().openMatches;
    const auto found = std::ranges::find_if(
        open, [&](const auto& match) { return match && match->roomId == roomId; });
    const bool isEarlier = found != open.end();
    if (!isEarlier && !(IsKept() && IsIn(roomId))) return;  // he has come back, or it has counted
    const MatchJoinInfoTO match = isEarlier ? **found : *MatchJoinInfo();
    const WorldSetupTO setup = OrDefault(match.setup);
    PlayerTournaments& tournaments = Profile().Tournaments;
    // The tournament may have another match by now.
    const bool isInAnother = isEarlier && tournaments.SetInMatch(setup, true);
    try {
        if (!result) throw Error("The room has no result.");
        const Settled settled = Count(match, *result);
        TellInMenu(HasEnded() + "\n" + settled.scores);
    } catch (const Error& error) {
        Logger::Info("An open match has no result for the user:", error);
        if (!MayComeBackSince(match.timeMsecs)) {
            SettleMatch(match);
            tournaments.MatchForfeited(setup);
            if (!setup.tournament_id.empty()) TellInMenu(HasEnded());
            Profile().SaveNow();
        }
    }
    if (isEarlier) tournaments.SetInMatch(setup, isInAnother);
}

void PlayerActiveMatch::ConsiderLostDueToMatchRejoinFail() {
    if (!MatchJoinInfo()) return;
    const Box<WorldSetupTO> setup = MatchJoinInfo()->setup;
    const std::string reason =
        IsOutdated() ? QZLang::Tran("match-outdated", "The game has newer data now.") : HasEnded();
    SettleMatch(*MatchJoinInfo());
    const LevelTemplate* level = setup ? setup->level() : nullptr;
    if (!level) return;  // the game has it no more, which is not his fault
    const auto& config = Profile().Config().multiplayerConfig;
    const LevelSettingsTemplate* settings = level->levelSettings();
    if (settings && settings->awardTrophies && config && config->loseMatchOnRejoinFail) {
        const int penalty = Profile().Random().Range(config->forfeitTrophiesPenaltyMin,
                                                     config->forfeitTrophiesPenaltyMax);
        const int cost = CostOf(penalty);
        Profile().Monies.SetTrophies(Profile().Monies.Trophies() - cost);
        TellWhenMenuOpens(reason);
        ShowTrophiesWhenMenuOpens(-cost);
    }
    for (const auto& component : Profile().Components()) component->MatchForfeited(*setup);
    Profile().SaveNow();
}

bool PlayerActiveMatch::IsIn(const std::string& roomId) const {
    return MatchJoinInfo() && MatchJoinInfo()->roomId == roomId;
}

// The team is found by account and number: others may have written the player's account, but nobody
// else had his number.
int PlayerActiveMatch::TeamIn(const WorldResultTO& result) const {
    return MatchJoinInfo() ? TeamIn(result, *MatchJoinInfo()) : 0;
}

int PlayerActiveMatch::TeamIn(const WorldResultTO& result, const MatchJoinInfoTO& match) const {
    int found = 0;
    for (const auto& team : result.teams) {
        if (!team) continue;
        for (const auto& player : team->players) {
            if (!player || player->varnel != Profile().Varnel()) continue;
            if (player->number == match.userNumber) return team->team;
            if (found == 0) found = team->team;
        }
    }
    return found;
}

void PlayerActiveMatch::OnRejoinedFinishedMatch(const WorldResultTO& result, bool hasSeenEnd) {
    if (!MatchJoinInfo()) throw InvalidOperationError("There is no match to settle.");
    const MatchJoinInfoTO match = *MatchJoinInfo();
    const Settled settled = Count(match, result);
    TellWhenMenuOpens(hasSeenEnd ? QZLang::Tran("match-away-at-end")
                                 : HasEnded() + "\n" + settled.scores);
    ShowTrophiesWhenMenuOpens(settled.trophies);
}

PlayerActiveMatch::Settled PlayerActiveMatch::Count(const MatchJoinInfoTO& match,
                                                    const WorldResultTO& result) {
    MatchReport report;
    if (match.setup) report.Setup = *match.setup;
    report.Result = result;
    report.Team = TeamIn(result, match);
    if (report.Team == 0) throw Error("The result does not know the user.");
    const WorldResult seen(report.Setup, report.Result, report.Team);
    RewardingGroup unseen(Profile());
    const int before = Profile().Monies.Trophies();
    Profile().Monies.RewardTrophies(seen, unseen, nullptr);
    const int change = Profile().Monies.Trophies() - before;
    SettleMatch(match);  // whatever fails from here on, it does not count twice
    for (const auto& component : Profile().Components()) component->MatchFinished(report, unseen);
    Profile().SaveNow();
    return {std::to_string(seen.UserTeamScore()) + " - " + std::to_string(seen.OtherTeamScore()),
            change};
}

// It may be open already.
void PlayerActiveMatch::TellInMenu(const std::string& text) {
    ui_->TellInMenu({"", text, QZLang::Tran("button-continue", "Continue")});
}

void PlayerActiveMatch::TellWhenMenuOpens(const std::string& text) {
    ui_->WhenMenuOpens([self = Weak(this), text](MetaUi::Done done) {
        if (!self) return done();
        self->ui_->Tell({"", text, QZLang::Tran("button-continue", "Continue")}, std::move(done));
    });
}

void PlayerActiveMatch::ShowTrophiesWhenMenuOpens(int trophyChange) {
    if (trophyChange == 0) return;
    ui_->WhenMenuOpens([self = Weak(this), trophyChange](MetaUi::Done done) {
        if (!self) return done();
        const int now = self->Profile().Monies.Trophies();
        self->ui_->ShowTrophies(now - trophyChange, now, std::move(done));
    });
}

}  // namespace grindle
