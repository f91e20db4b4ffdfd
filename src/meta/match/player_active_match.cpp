#include "meta/match/player_active_match.h"

#include <algorithm>
#include <utility>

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
#include "foundation/text/qz_lang.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_group.h"
#include "meta/match/missed_match.h"
#include "meta/meta_ui.h"
#include "meta/profile/player_profile.h"
#include "meta/tournaments/player_tournaments.h"
#include "simulation/core/world_setup.h"

namespace grindle {

void PlayerActiveMatch::Inject(Container& scope) {
    results_.Inject(scope);
    rejoin_ = scope.Find<RejoinLevelSignal>();
    scope.Get(ui_);
}

// Older programs knew only the last settled room, and not since when.
void PlayerActiveMatch::OnAllComponentsPopulated() {
    if (Read().settledRoomId.empty()) return;
    SettleRoom(std::exchange(Data().settledRoomId, {}));
}

void PlayerActiveMatch::ForgetMatch() {
    if (!MatchJoinInfo()) return;
    Data().matchJoinInfo = nullptr;
}

MatchJoinInfoTO PlayerActiveMatch::TakeMatch() {
    MatchJoinInfoTO match = OrDefault(Read().matchJoinInfo);
    ForgetMatch();
    return match;
}

void PlayerActiveMatch::SettleMatch() {
    SettleRoom();
    ForgetMatch();
}

void PlayerActiveMatch::SettleRoom() {
    if (MatchJoinInfo()) SettleRoom(MatchJoinInfo()->roomId);
}

void PlayerActiveMatch::SettleRoom(const std::string& roomId) {
    if (roomId.empty()) return;
    auto& rooms = Data().settledRooms;
    std::erase_if(rooms,
                  [this](const auto& room) { return !room || !MayComeBackSince(room->timeMsecs); });
    SettledRoomTO& settled = *rooms.emplace_back(SettledRoomTO());
    settled.roomId = roomId;
    settled.timeMsecs = Profile().NowMs();
}

// Later nobody leads him there, but a search may, as long as the match goes on, also where the data
// knows no way back.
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

void PlayerActiveMatch::MatchStarted(const WorldSetupTO& setup, const MatchJoinInfoTO* wayBack) {
    if (!wayBack && IsKept()) return;  // alone he may play whatever he likes meanwhile
    ForgetMatch();                     // whatever a tournament has counted of it is settled by now
    isKept_ = false;
    const LevelTemplate* level = setup.level();
    if (!wayBack || !level || level->offlineMode == YesNoAuto::Yes) return;
    if (IsSettled(wayBack->roomId)) return;  // its result came while he was on his way back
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
    if (IsKept()) return 0;  // he is not in it now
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

std::string PlayerActiveMatch::HasEnded() {
    return QZLang::Tran("match-previous-ended", "Your previous match ended...");
}

// The result comes from those who have seen the end, with all that was played: a player who is back
// just after it may be here first.
Routine PlayerActiveMatch::OnRejoinFailedTask() {
    constexpr double kPause = 3;
    if (!MatchJoinInfo()) co_return;
    const std::string id = MatchJoinInfo()->roomId;
    const auto answer = std::make_shared<RoomResults::Answer>();
    const bool mayCome = results_.HasService() && MayComeBackSince(MatchJoinInfo()->timeMsecs);
    for (int triesLeft = mayCome ? 3 : 1;; --triesLeft) {
        Routine asking = results_.Ask(id, answer);
        co_await std::move(asking);
        if (!IsIn(id)) co_return;  // he plays another match
        if (answer->isSilent || answer->result || triesLeft <= 1) break;
        co_await RealSeconds{kPause};
    }
    if (answer->isSilent) {
        KeepMatch(
            QZLang::Tran("match-unsettled", "Nobody could say yet how your last match has ended."));
    } else if (answer->result && TeamIn(*answer->result) != 0) {
        OnRejoinedFinishedMatch(*answer->result);
    } else {
        Logger::Info("Rejoin failed and also failed to retrive match result. considered loss.");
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
    if (!level) {  // the game has it no more, which is not his fault
        if (setup) Profile().Tournaments.ForgetMatch(*setup);
        return;
    }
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

int PlayerActiveMatch::TeamIn(const WorldResultTO& result) const {
    return MatchJoinInfo() ? MissedMatch::FindTeam(Profile(), *MatchJoinInfo(), result) : 0;
}

void PlayerActiveMatch::OnRejoinedFinishedMatch(const WorldResultTO& result, bool hasSeenEnd) {
    if (!MatchJoinInfo()) throw InvalidOperationError("There is no match to settle.");
    MissedMatch missed(Profile(), *MatchJoinInfo(), result);
    const int trophies = missed.RewardTrophies();
    SettleMatch();  // whatever fails from here on, it does not count twice
    RewardingGroup unseen(Profile());
    for (const auto& component : Profile().Components()) {
        component->MatchFinished(missed.Report(), unseen);
    }
    Profile().SaveNow();
    TellWhenMenuOpens(hasSeenEnd ? QZLang::Tran("match-away-at-end")
                                 : HasEnded() + "\n" + missed.Scores());
    ShowTrophiesWhenMenuOpens(trophies);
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
