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

std::string HasEnded() {
    return QZLang::Tran("match-previous-ended", "Your previous match ended...");
}

}  // namespace

void PlayerActiveMatch::Inject(Container& scope) {
    web_ = scope.Find<GameWebService>();
    deployment_ = scope.Find<const AppConfig>();
    rejoin_ = scope.Find<RejoinLevelSignal>();
    scope.Get(ui_);
}

void PlayerActiveMatch::ForgetMatch() {
    if (!MatchJoinInfo()) return;
    Data().matchJoinInfo = nullptr;
}

void PlayerActiveMatch::SettleMatch() {
    SettleRoom();
    ForgetMatch();
}

void PlayerActiveMatch::SettleRoom() {
    if (!MatchJoinInfo() || MatchJoinInfo()->roomId.empty()) return;
    auto& rooms = Data().settledRooms;
    std::erase_if(rooms, [this](const auto& room) { return !room || !MayComeBackTo(*room); });
    SettledRoomTO& settled = *rooms.emplace_back(SettledRoomTO());
    settled.roomId = MatchJoinInfo()->roomId;
    settled.timeMsecs = Profile().NowMs();
}

// Whether the player may still get into a settled room. After that time nobody leads him there, but
// a search may, as long as the match goes on, also where the data knows no way back.
bool PlayerActiveMatch::MayComeBackTo(const SettledRoomTO& room) const {
    constexpr int64_t kLongestMatch = 10 * 60'000;
    const auto& config = OrDefault(Profile().Config().multiplayerConfig);
    return Profile().NowMs() - room.timeMsecs <=
           std::max(config.forceRejoinTimeFrameMsecs, kLongestMatch);
}

bool PlayerActiveMatch::IsSettled(const std::string& roomId) const {
    return std::ranges::any_of(Read().settledRooms, [&](const auto& room) {
        return room && room->roomId == roomId && MayComeBackTo(*room);
    });
}

void PlayerActiveMatch::MatchStarted(const WorldSetupTO& setup, const MatchJoinInfoTO* wayBack) {
    ForgetMatch();  // whatever a tournament has counted of it is settled by now
    isKept_ = false;
    const LevelTemplate* level = setup.level();
    if (!wayBack || !level || level->offlineMode == YesNoAuto::Yes) return;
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

// --- How a match ended that he was not there to see

Routine PlayerActiveMatch::OnRejoinFailedTask() {
    if (!MatchJoinInfo()) co_return;
    const std::string id = MatchJoinInfo()->roomId;
    const auto request = std::make_shared<GameWebService::Request>(deployment_->GAME_SERVICE_URL +
                                                                   kRoom + PercentEncode(id));
    request->secondsGiven = kLongestWait;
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

void PlayerActiveMatch::ConsiderLostDueToMatchRejoinFail() {
    if (!MatchJoinInfo()) return;
    const Box<WorldSetupTO> setup = MatchJoinInfo()->setup;
    const std::string reason =
        IsOutdated() ? QZLang::Tran("match-outdated", "The game has newer data now.") : HasEnded();
    SettleMatch();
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
    int found = 0;
    for (const auto& team : result.teams) {
        if (!team) continue;
        for (const auto& player : team->players) {
            if (!player || player->varnel != Profile().Varnel()) continue;
            if (player->number == MatchJoinInfo()->userNumber) return team->team;
            if (found == 0) found = team->team;
        }
    }
    return found;
}

void PlayerActiveMatch::OnRejoinedFinishedMatch(const WorldResultTO& result, bool hasSeenEnd) {
    if (!MatchJoinInfo()) throw InvalidOperationError("There is no match to settle.");
    MatchReport report;
    if (MatchJoinInfo()->setup) report.Setup = *MatchJoinInfo()->setup;
    report.Result = result;
    report.Team = TeamIn(result);
    if (report.Team == 0) throw Error("The result does not know the user.");
    const WorldResult seen(report.Setup, report.Result, report.Team);
    RewardingGroup unseen(Profile());
    const int before = Profile().Monies.Trophies();
    Profile().Monies.RewardTrophies(seen, unseen, nullptr);
    const int change = Profile().Monies.Trophies() - before;
    SettleMatch();  // whatever fails from here on, it does not count twice
    for (const auto& component : Profile().Components()) component->MatchFinished(report, unseen);
    Profile().SaveNow();
    TellWhenMenuOpens(hasSeenEnd ? QZLang::Tran("match-away-at-end")
                                 : HasEnded() + "\n" + std::to_string(seen.UserTeamScore()) +
                                       " - " + std::to_string(seen.OtherTeamScore()));
    ShowTrophiesWhenMenuOpens(change);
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
