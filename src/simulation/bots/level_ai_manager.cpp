#include "simulation/bots/level_ai_manager.h"

#include <algorithm>

#include "config/gameplay/bots.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/levels.h"
#include "config/root/game_config_cache.h"
#include "simulation/bots/ai_controller.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/core/world_setup.h"
#include "simulation/level/level_rules.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void LevelAiManager::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    const auto teams = static_cast<size_t>(world.Rules->NumberOfTeams());
    fillers_.resize(teams);
    takenOver_.resize(teams);
    fillCountPerTeam_ = FixedMath::RoundToInt(
        FixedNumber::FromTwoDecimal(Setup->Level.fillAiPercent2dp) * world.Rules->PlayersPerTeam());
}

void LevelAiManager::OverrideAiTemplate(const AiTemplate* bot) {
    if (bot) override_ = bot;
}

std::vector<LevelAiManager::AIPlayer> LevelAiManager::EachAiPlayers() const {
    std::vector<AIPlayer> all;
    for (const Team& team : fillers_) all.insert(all.end(), team.begin(), team.end());
    return all;
}

void LevelAiManager::Tick() {
    if (AddOrRemoveFillerAisLock.IsReleased()) {
        List<int> counts(fillers_.size());
        for (const WorldPlayer* player : World->Players->ActivePlayers()) {
            if (player->Team >= 1 && player->Team <= static_cast<int>(counts.size())) {
                ++counts[static_cast<size_t>(player->Team - 1)];
            }
        }
        for (int team = 1; team <= static_cast<int>(counts.size()); ++team) {
            const int count = counts[static_cast<size_t>(team - 1)];
            const int wanted = GetWantedCount(team);
            if (count < wanted) AddAiToTeam(team);
            if (count > wanted) RemoveOneOf(fillers_[static_cast<size_t>(team - 1)]);
        }
    }
    const auto people = std::ranges::count_if(
        World->Players->ActivePlayers(),
        [](const WorldPlayer* player) { return player->Team > 0 && !player->IsFillerAi; });
    if (std::exchange(people_, people) != people) RefitAll();
    for (const auto* teams : {&fillers_, &takenOver_}) {
        for (size_t team = teams->size(); team-- > 0;) {
            for (size_t i = (*teams)[team].size(); i-- > 0;) Play((*teams)[team][i]);
        }
    }
}

// The number of players in a team rises from none to a full team, people included. The teams take
// turns, and the seed says which comes first.
int LevelAiManager::GetWantedCount(int team) const {
    const GameplaySettings& settings = Setup->Gameplay;
    const FixedNumber turn = FixedNumber::Half * (team - 1);
    const FixedNumber time =
        World->Time() + AiFillStartTimeShift + (Setup->InitialSeed() % 2 == 0 ? turn : -turn);
    return FixedMath::RoundToInt(
        FixedMath::InverseLerp(FixedNumber::FromTwoDecimal(settings.aiFillMinDelaySecs2dp),
                               FixedNumber::FromTwoDecimal(settings.aiFillMaxDelaySecs2dp), time) *
        fillCountPerTeam_);
}

void LevelAiManager::RemoveAi(const WorldPlayer* except) {
    std::vector<AIPlayer> bots = EachAiPlayers();
    std::erase_if(bots, [&](const AIPlayer& ai) { return ai.Player == except; });
    RemoveOneOf(std::move(bots));
}

// The bot whose hero is away for the longest time leaves, or else the last to come.
void LevelAiManager::RemoveOneOf(std::vector<AIPlayer> bots) {
    if (bots.empty()) return;
    WorldPlayer* leaving = nullptr;
    for (const AIPlayer& ai : bots) {
        if (ai.Player->HasActiveEntity()) continue;
        if (!leaving || ai.Player->HeroSecondsToRespawn > leaving->HeroSecondsToRespawn) {
            leaving = ai.Player;
        }
    }
    if (!leaving) leaving = bots.back().Player;
    for (Team& team : fillers_) {
        std::erase_if(team, [&](const AIPlayer& ai) { return ai.Player == leaving; });
    }
    World->Players->Leave(*leaving);
}

// A bot chooses heroes for its player, and each gets a mind. The respawner brings the last hero
// back when no other is chosen; that of somebody who is away stays whom he chose.
void LevelAiManager::Play(const AIPlayer& ai) const {
    WorldPlayer& player = *ai.Player;
    if (player.Team < 1) return;  // somebody else has his place
    if (player.HeroWaitingToChoose && !player.HeroWaitingToSpawn &&
        player.HeroSecondsToRespawn <= 0 &&
        (!player.DiedHeroTO ||
         (player.IsFillerAi && World->Random->Chance2dp(ai.Template->chanceClassChance2dp)))) {
        player.HeroWaitingToSpawn = World->Players->GetCardChoiceForAi(player);
        return;
    }
    if (player.HasActiveEntity() && !player.HasActiveAi()) player.StartAi(*ai.Template);
}

// --- People who are away

void LevelAiManager::TakeOverPlayer(WorldPlayer& player) {
    if (player.Team < 1 || player.Team > static_cast<int>(takenOver_.size()) ||
        player.IsTakenOverByAi()) {
        return;
    }
    const AiTemplate* bot = ConfigCache().GetAiTemplateForTrophies(player.PlayerTO().skillRating);
    if (!bot) return;
    Log("Ai TakeOverPlayer: ", player);
    player.SetTakenOverByAi(true);
    takenOver_[static_cast<size_t>(player.Team - 1)].push_back({&player, bot, bot});
}

// A player who was taken over may have changed teams meanwhile.
void LevelAiManager::RemoveTakenOverPlayer(WorldPlayer& player) {
    if (!player.IsTakenOverByAi()) return;
    Log("Ai TakeOverPlayer Stopping: ", player);
    player.SetTakenOverByAi(false);
    if (player.HasActiveAi()) player.Ai()->Stop();
    for (Team& team : takenOver_) {
        std::erase_if(team, [&](const AIPlayer& ai) { return ai.Player == &player; });
    }
}

void LevelPlayersAiTakeovers::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    world.Players->ChangeToInactivePlayerWhenLeaving = Setup->Gameplay.aiTakeOverOnLeave;
    manager_ = world.FindComponent<LevelAiManager>();
    if (!manager_) throw InvalidOperationError("Requires KavoEngine.LevelAiManager");
}

void LevelPlayersAiTakeovers::Tick() {
    const FixedNumber threshold =
        FixedNumber::FromTwoDecimal(Setup->Gameplay.aiTakeOverAfterInactiveSeconds2dp);
    if (Setup->Level.offlineMode == YesNoAuto::Yes || threshold <= 0) return;
    const auto& players = World->Players->ActivePlayers();
    for (size_t i = players.size(); i-- > 0;) {
        WorldPlayer& player = *players[i];
        if (player.IsFillerAi || player.Team < 1) continue;
        if (player.LastPlayerInputTime <= World->Time() - threshold) {
            manager_->TakeOverPlayer(player);
        } else {
            manager_->RemoveTakenOverPlayer(player);
        }
    }
}

}  // namespace grindle
