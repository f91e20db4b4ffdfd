#include "meta/leaderboards/leaderboard_submissions.h"

#include "app/settings/device_settings.h"
#include "config/gameplay/levels.h"
#include "config/rules/leaderboards.h"
#include "engine/container/container.h"
#include "foundation/logging/logger.h"
#include "foundation/math/fixed_math.h"
#include "foundation/utils/lists.h"
#include "meta/economy/player_monies.h"
#include "meta/leaderboards/leaderboard_api.h"
#include "meta/match/match_report.h"
#include "meta/profile/player_profile.h"
#include "meta/profile/player_profile_stats.h"
#include "simulation/core/game_world_utils.h"

namespace grindle {

void LeaderboardSubmissions::Inject(Container& scope) {
    scope.Get(device_, tasklets_);
    api_ = &scope.Get<LeaderboardApi>();
}

void LeaderboardSubmissions::MatchFinished(const MatchReport& match, RewardingGroup&) {
    const LevelTemplate* level = match.Setup.level();
    const bool counts = level && level->submitToLeaderboard && match.CaughtUpToLive;
    if (!counts || match.PlayedAlone || device_->OfflineMode.Get() || !api_->IsAvailable()) return;
    std::vector<Entry> entries;
    for (const auto& leaderboard : Profile().Config().leaderboards) {
        if (!leaderboard || !leaderboard->enabled) continue;
        const auto& arenas = leaderboard->arenas_id;
        if (!arenas.empty() && !Contains(arenas, match.Setup.arena_id)) continue;
        if (!AdmitsRegion(*leaderboard, match.Region)) {
            Logger::Info("Region did not match for", leaderboard->id, "vs", match.Region);
            continue;
        }
        const int score = GetScore(*leaderboard, match);
        if (score != 0) entries.push_back({leaderboard.Get(), score});
    }
    if (!entries.empty()) tasklets_->StartTasklet(Submit(std::move(entries), level));
}

int LeaderboardSubmissions::GetScore(const LeaderboardGroup& leaderboard,
                                     const MatchReport& match) const {
    const bool ofAllMatches = leaderboard.lifetime && !leaderboard.additive;
    const PlayerStats& all = Profile().Stats;
    int score = FixedMath::RoundToInt(
        GameWorldUtils::GetScore(leaderboard.stat, ofAllMatches ? all : match.Stats));
    for (const uint32_t currency : leaderboard.currencies_id) {
        score += Profile().Monies.Get(currency);
    }
    return score;
}

Routine LeaderboardSubmissions::Submit(std::vector<Entry> entries, const LevelTemplate* level) {
    const Weak<LeaderboardSubmissions> self(this);
    for (const Entry& entry : entries) {
        if (!self) co_return;
        const auto exchange = api_->Submit(Profile(), *entry.Leaderboard, entry.Score, level);
        if (!exchange) continue;
        co_await exchange;
        const HttpReply& reply = exchange->Reply();
        if (!reply.error.empty() || reply.status != 200) {
            Logger::Warn("Leaderboard submit error:", reply.error, reply.status);
        }
    }
}

}  // namespace grindle
