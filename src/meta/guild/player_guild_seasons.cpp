/*
 * Keeps the numbers of the guild season and decides which of its stages pay the player. Answers to
 * logins and to Resync go through Take, which settles season and starting points, then shows the
 * numbers and unlocks stages. Notices and submitted matches change only what is shown; when they
 * point to another season or a new stage, AskService has Resync fetch a confirmation. Sync must
 * run after the guild is set, as it compares that guild with the saved one.
 */
#include "meta/guild/player_guild_seasons.h"

#include <algorithm>

#include "app/constants/app_config.h"
#include "app/settings/device_settings.h"
#include "config/root/settings.h"
#include "config/rules/leaderboards.h"
#include "engine/container/container.h"
#include "foundation/logging/logger.h"
#include "foundation/platform/app_version.h"
#include "foundation/platform/developer_run.h"
#include "foundation/utils/lists.h"
#include "meta/economy/rewards_system.h"
#include "meta/guild/player_guild.h"
#include "meta/match/match_report.h"
#include "meta/profile/player_profile.h"
#include "net/backend/game/guild_season.h"
#include "net/backend/game/sync.h"
#include "net/backend/rpc/rpc_services.h"
#include "protostore/json/game_web_service.h"
#include "simulation/core/game_world_utils.h"
#include "social/guilds/guild_services.h"

namespace grindle {
namespace {

// A stage by its number; null when the season does not have it.
const GuildSeasonRewardStage* StageAt(const GuildSeasonTemplate& season, int index) {
    // The sign is tested before the cast, which would turn a negative number into a huge index.
    // With five stages, 0 to 4 exist, while -1 and 5 give null.
    const bool exists = index >= 0 && index < static_cast<int>(season.rewardStages.size());
    return exists ? season.rewardStages[static_cast<size_t>(index)].Get() : nullptr;
}

// Reads an answer; null when there is none that can be understood.
template <class Response>
Box<Response> AnswerTo(const GameWebService::Request& request) {
    if (request.HasResponseError()) return {};
    try {
        return request.GetDeserializedResponse<Response>();
    } catch (const Error& error) {
        Logger::WarnCh("comms", "The answer about the guild cannot be read:", error.what());
        return {};
    }
}

}  // namespace

void PlayerGuildSeasons::Inject(Container& scope) {
    deployment_ = &scope.Get<const AppConfig>();
    device_ = &scope.Get<DeviceSettings>();
    scope.Get(guildService_, web_, tasklets_);
}

const GuildSeasonTemplate* PlayerGuildSeasons::SeasonTemplate() const {
    const auto& meta = Profile().Config().metaConfig;
    return meta ? meta->activeGuildSeason() : nullptr;
}

DateTime PlayerGuildSeasons::TimeIn(int64_t milliseconds) const {
    // The limit, 3,153,600,000,000 ms either way, keeps the sum with the current time far from
    // overflow whatever a service sends. The ll makes the product 64 bits wide; as an int it would
    // overflow.
    constexpr int64_t kCentury = 100ll * 365 * 24 * 3600 * 1000;
    return UnixMsToDateTime(Profile().NowMs() + std::clamp(milliseconds, -kCentury, kCentury));
}

// Empty without services. Each request reads it anew instead of keeping a copy.
std::string PlayerGuildSeasons::Ticket() const {
    const RpcServices* services = guildService_->Parent.Get();
    return services ? services->Authentication.Ticket : std::string();
}

// --- What the services tell

void PlayerGuildSeasons::Sync(const SyncResponse& response) {
    // If the save speaks of another guild, its points go first, so that Take sets new ones from
    // this response. AddUnique keeps a repeated login from connecting the handler twice.
    if (Profile().Guild.Remember()) ForgetPoints();
    Take(response);
    Profile().Guild.GuildChanged.AddUnique(Bind<&PlayerGuildSeasons::OnGuildChanged>(this));
}

void PlayerGuildSeasons::Take(const SyncResponse& response) {
    // The season comes first, because it may set the starting points to 0. Unknown points are left
    // to the next step, which needs the response's score.
    if (response.seasonId != Read().seasonId) SetNewSeason(response.seasonId);
    if (Read().joinedAtSeasonPoints == kUnknownPoints) {
        const std::string& begun = Read().begunHere;
        // Only a season whose start was noticed in this guild counts from 0. With a score of 1200
        // and the points unknown, the start is 0 if begunHere is this season and 1200 if not, so
        // what the guild had before him pays nothing.
        const bool wasThere = !begun.empty() && response.seasonId == begun;
        Data().joinedAtSeasonPoints = wasThere ? 0 : response.allianceTotalizerScore;
    }
    Show(response);
    ConsiderReward();
}

// Serves the answers of both /sync and /season/submit, so both types need these fields. Remaining
// times become points in time on arrival, and it unlocks no stage.
template <class Response>
void PlayerGuildSeasons::Show(const Response& response) {
    guildScore_ = response.allianceTotalizerScore;
    contribution_ = response.contribution;
    dailyLimit_ = response.dailyContributionLimit;
    seasonEnd_ = TimeIn(response.millisToTotalizerReset);
    dailyReset_ = TimeIn(response.millisToDailyLimitReset);
}

void PlayerGuildSeasons::SetNewSeason(const std::string& id) {
    PlayerGuildSeasonsTO& data = Data();
    data.seasonId = id;
    // Stage numbers mean something only within one season, so both lists start again, and stages
    // not claimed by now go with them.
    data.unlockedTiers.clear();
    data.unclaimedTiers.clear();
    // Unknown points must stay unknown: 0 would count all that the guild has reached as the
    // player's.
    if (data.joinedAtSeasonPoints != kUnknownPoints) data.joinedAtSeasonPoints = 0;
}

void PlayerGuildSeasons::OnScoreChangedNotification(int score, const std::string& seasonId) {
    // A score of another season is not shown but is reason enough to ask. One of this season is
    // shown at once, and the service is asked only if it would reach a stage not yet unlocked.
    if (seasonId == Read().seasonId) guildScore_ = score;
    if (seasonId != Read().seasonId || !NewStages().empty()) AskService();
}

void PlayerGuildSeasons::OnContributionNotification(std::string_view varnel, int contribution) {
    const GuildMemberPtr member = Profile().Guild.FindMemberByVarnel(varnel);
    // The notice brings an increase, not a total: 30 on top of 50 makes 80. A varnel that the
    // guild does not list is ignored.
    if (member) member->SetGuildContribution(member->GuildContribution() + contribution);
}

void PlayerGuildSeasons::OnDailyResetNotification(int64_t millisToDailyLimitReset) {
    dailyReset_ = TimeIn(millisToDailyLimitReset);
    ResetContributions();
}

void PlayerGuildSeasons::OnFinishedNotification(const std::string& newSeasonId,
                                                int64_t millisToTotalizerReset) {
    // Once Take has this season, its numbers are newer than the notice, and setting them to 0
    // would lose them.
    if (newSeasonId == Read().seasonId) return;  // the service was faster
    // Only the start is noted. The saved seasonId and the stages to claim stay as they are until
    // Take hears of the new season from the service.
    Data().begunHere = newSeasonId;
    guildScore_ = 0;
    seasonEnd_ = TimeIn(millisToTotalizerReset);
    ResetContributions();
    AskService();
}

void PlayerGuildSeasons::ResetContributions() {
    // The player's own number is cleared even without a guild; the members' numbers need one.
    contribution_ = 0;
    const Guild* guild = Profile().Guild.Alliance();
    if (!guild) return;
    for (const GuildMemberPtr& member : guild->Members()) member->SetGuildContribution(0);
}

// --- Stages

// Stages that the numbers shown would pay, and that nobody has confirmed yet.
std::vector<int> PlayerGuildSeasons::NewStages() const {
    const GuildSeasonTemplate* season = SeasonTemplate();
    if (!season) return {};
    // unlockedTiers keeps stages after they are claimed, and so a paid stage does not come back as
    // new. While the starting points are unknown, no stage lies above them and the list is empty.
    std::vector<int> stages = GetReachedStages(*season, guildScore_, Read().joinedAtSeasonPoints);
    std::erase_if(stages, [&](int stage) { return Contains(Read().unlockedTiers, stage); });
    return stages;
}

void PlayerGuildSeasons::ConsiderReward() {
    if (!SeasonTemplate()) Logger::Warn("PlayerGuildSeasons - no SeasonTemplate");
    // Each stage goes into both lists: unlockedTiers bars it from being found again,
    // unclaimedTiers holds it until ClaimReward. The loop runs over a list of its own, so adding
    // to them does not disturb it.
    for (const int stage : NewStages()) {
        Data().unlockedTiers.push_back(stage);
        Data().unclaimedTiers.push_back(stage);
    }
}

int PlayerGuildSeasons::RoosterForChest() const {
    const GuildSeasonTemplate* season = SeasonTemplate();
    if (!season) return 0;
    // Counts only what ClaimReward would pay, so that no badge promises a stage that the season
    // lacks.
    return static_cast<int>(std::ranges::count_if(
        Read().unclaimedTiers, [&](int stage) { return StageAt(*season, stage) != nullptr; }));
}

// A stage that the season no longer has is forgotten.
std::shared_ptr<RewardingGroup> PlayerGuildSeasons::ClaimReward() {
    const GuildSeasonTemplate* season = SeasonTemplate();
    while (season && !Read().unclaimedTiers.empty()) {
        auto& unclaimed = Data().unclaimedTiers;
        const int stage = unclaimed.front();
        // Taken off the list before it is paid, so one entry cannot pay twice. With 9 and 2
        // waiting in a season of five stages, 9 is dropped, 2 is paid and the call returns;
        // further stages need further calls.
        unclaimed.erase(unclaimed.begin());
        const GuildSeasonRewardStage* reached = StageAt(*season, stage);
        if (!reached) continue;
        auto rewards = std::make_shared<RewardingGroup>(Profile());
        RewardsSystem::ClaimRewards(reached->reward.Get(), nullptr, *rewards);
        rewards->Finish(season->id);
        return rewards;
    }
    return nullptr;
}

// --- Asking the game service

// The points of another guild say nothing about the one that the player is in now.
void PlayerGuildSeasons::ForgetPoints() {
    Data().joinedAtSeasonPoints = kUnknownPoints;
    Data().begunHere.clear();
}

// In a new guild, only stages that it reaches from now on are the player's. Until it is known what
// it has, he gets none.
void PlayerGuildSeasons::OnGuildChanged(Guild* guild) {
    // An answer still under way may be about the former guild. Clearing the pointer also lets
    // AskService below start a new routine.
    tasklets_->StopTasklet(std::exchange(resyncingTask_, nullptr));
    Profile().Guild.Remember();
    guildScore_ = contribution_ = 0;
    if (guild) ForgetPoints();
    Profile().SaveNow();  // or a crash would make all stages his
    if (guild) AskService();
}

void PlayerGuildSeasons::AskService() {
    // Set before the returns, as a routine that already runs picks it up in its next round.
    // Several notices during one pause thus cost one request.
    isInDoubt_ = true;
    if (deployment_->GAME_SERVICE_URL.empty()) return;
    if (resyncingTask_ && !resyncingTask_->Finished()) return;
    resyncingTask_ = tasklets_->StartTasklet(Resync());
}

// Asks the service until it confirms what was told: once a minute at most in the end.
Routine PlayerGuildSeasons::Resync() {
    constexpr double kLongestPause = 60;
    SyncRequest body;
    body.clientVersion = kAppVersion;
    body.gameConfig = body.assetsConfig = body.langConfig = "0";
    for (double pause = 2; isInDoubt_; pause = std::min(pause * 2, kLongestPause)) {
        // Cleared before the request is sent: a notice that arrives during the wait sets it again,
        // and another round follows.
        isInDoubt_ = false;
        body.authTicket = Ticket();
        const auto request = std::make_shared<GameWebService::Request>(
            deployment_->GAME_SERVICE_URL + "/sync", &body);
        request->isSecret = true;
        co_await web_->SendRequest(request);
        const auto response = AnswerTo<SyncResponse>(*request);
        const std::string guild = response && response->alliance ? response->alliance->id : "";
        if (!response || !response->errorMessage.empty()) {
            Logger::WarnCh("comms", "The guild's season is not known.");
            isInDoubt_ = true;
        } else if (guild != Profile().Guild.GuildUid()) {
            // The numbers belong to another guild than the one known here, so they are not taken.
            // The membership has to be settled first, and the next round compares again.
            Profile().Guild.CheckMembership();
            isInDoubt_ = true;
        } else {
            Take(*response);
            // After a failure the pause grows from 2 seconds by doubling; after a success it is
            // the full 60. The routine stays unfinished meanwhile, so a new doubt waits for the
            // pause to end instead of sending at once.
            pause = kLongestPause;
        }
        co_await RealSeconds{pause};
    }
}

// --- Matches

void PlayerGuildSeasons::MatchFinished(const MatchReport& match, RewardingGroup&) {
    const GuildSeasonTemplate* season = SeasonTemplate();
    if (!season || !Profile().Guild.Membership()) return;
    int score = GameWorldUtils::GetScore(season->trackingStat, match.Stats).IntValue();
    const bool cheats = IsDeveloperRun() && device_->DebugMode.Get();
    // Needs a developer run and both settings: a score of 12 then counts as 12000.
    if (cheats && device_->DebugCheatGuildScore.Get()) score *= 1000;
    if (score <= 0 || deployment_->GAME_SERVICE_URL.empty()) return;
    tasklets_->StartTasklet(Submit(score));
}

// A score that does not arrive is lost: sent again, it could count twice.
Routine PlayerGuildSeasons::Submit(int score) {
    // Lives in the routine's frame, so the pointer handed to the request stays valid across the
    // co_await.
    SubmitGuildSeasonRequest body;
    body.score = score;
    body.authTicket = Ticket();
    const GuildMemberPtr member = Profile().Guild.Membership();
    const auto request = std::make_shared<GameWebService::Request>(
        deployment_->GAME_SERVICE_URL + "/season/submit", &body);
    request->isSecret = true;
    co_await web_->SendRequest(request);
    const auto response = AnswerTo<SubmitGuildSeasonResponse>(*request);
    // If he has changed guilds while the request was under way, the answer is about the former one
    // and must not be shown. Enter replaces the membership object, so comparing pointers is
    // enough.
    if (member != Profile().Guild.Membership()) co_return;
    // Another device has logged in to the player's account. The gateway says so, and he is told.
    constexpr int kForbidden = 403;
    if (request->responseCode == kForbidden) co_return Profile().Guild.CheckMembership();
    if (response) Show(*response);
    // Without a readable answer the score may still have counted, so the numbers are asked for.
    // Stages that the answer would reach also wait for that confirmation, as Show does not unlock
    // them.
    if (!response || !NewStages().empty()) AskService();
}

}  // namespace grindle
