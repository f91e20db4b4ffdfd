#include "simulation/level/level_round_end_stats.h"

#include <algorithm>

#include "config/gameplay/levels.h"
#include "config/meta/leaderboards.h"
#include "config/meta/levelling.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void LevelRoundEndStats::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    world.Ended.Add(Bind<&LevelRoundEndStats::OnWorldEnded>(this));
}

void LevelRoundEndStats::OnWorldEnded() {
    std::vector<WorldPlayer*> players = World->Players->ActivePlayers();
    for (WorldPlayer* player : World->Players->LeftPlayers()) {
        if (!player->IsFillerAi) players.push_back(player);
    }
    const PlayerXpCalcsTemplate* scoring = Setup->Level.scoring();
    if (!scoring) return;
    for (const auto& row : scoring->topPlayerRows) {
        topPlayers_.push_back(Rank(players, *row));
        if (row->topPlayerIncreaseStat == PlayerStatKey::MvpsEarned && !players.empty()) {
            MvpPlayer = topPlayers_.back().front().Player;
        }
    }
}

std::vector<LevelRoundEndStats::PlayerToScore> LevelRoundEndStats::Rank(
    const std::vector<WorldPlayer*>& players, const TopPlayersCalculationTemplate& row) const {
    std::vector<PlayerToScore> ranks;
    for (WorldPlayer* player : players) {
        ranks.push_back({player, GameWorldUtils::GetScore(row.stat, player->Stats())});
    }
    // In the ranking people come before bots, whose numbers are negative.
    std::stable_sort(ranks.begin(), ranks.end(), [](const auto& a, const auto& b) {
        return a.Score != b.Score ? a.Score > b.Score : a.Player->Uid() > b.Player->Uid();
    });
    return ranks;
}

const std::vector<LevelRoundEndStats::PlayerToScore>& LevelRoundEndStats::GetTopPlayers(
    size_t row) const {
    static const std::vector<PlayerToScore> kNone;
    return row < topPlayers_.size() ? topPlayers_[row] : kNone;
}

const std::vector<LevelRoundEndStats::PlayerToScore>& LevelRoundEndStats::GetTopPlayers(
    const TopPlayersCalculationTemplate& row) const {
    const PlayerXpCalcsTemplate* scoring = Setup->Level.scoring();
    size_t index = 0;
    while (scoring && index < scoring->topPlayerRows.size() &&
           scoring->topPlayerRows[index].Get() != &row) {
        ++index;
    }
    return GetTopPlayers(index);
}

}  // namespace grindle
