#include "simulation/core/world.h"

#include <algorithm>
#include <cstring>

#include "config/transfer/match.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/combat/world_ability_targeting.h"
#include "simulation/core/world_random.h"
#include "simulation/core/world_setup.h"
#include "simulation/core/world_tasks.h"
#include "simulation/core/world_teams.h"
#include "simulation/effects/effects_factory.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/world_io.h"
#include "simulation/io/world_prediction.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/level/pathfinding/world_path_finder.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

GameWorld::GameWorld(WorldSetup& setup) : Setup(setup) {
    if (const char* errors = setup.GetSetupErrors()) throw Error(errors);
    // Each component is set up the moment it is added, and may use those before it.
    Random = AddComponent<WorldRandom>();
    Tasks = AddComponent<WorldTasksRunner>();
    Rules = AddComponent<LevelRules>();
    Nodes = AddComponent<WorldNodes>();
    Layout = AddComponent<WorldLayout>();
    Pathfinder = AddComponent<WorldPathFinder>();
    AbilityTargeting = AddComponent<WorldAbilityTargeting>();
    AbilityOutputs = AddComponent<WorldAbilityOutputs>();
    effectsFactory = AddComponent<EffectsFactory>();
    entityFactory = AddComponent<EntityFactory>();
    Entities = AddComponent<WorldEntities>();
    Teams = AddComponent<WorldTeams>();
    Players = AddComponent<WorldPlayers>();
    Prediction = AddComponent<WorldPrediction>();
    IO = AddComponent<WorldIO>();
}

GameWorld::~GameWorld() = default;

void GameWorld::Attach(std::unique_ptr<AbstractWorldComponent> component) {
    if (frame_ >= 1) throw InvalidOperationError("World already started.");
    if (initializedComponents_) throw InvalidOperationError("World components initialized.");
    components_.push_back(std::move(component));
    components_.back()->SetParent(*this);
}

void GameWorld::InitializeComponents() {
    if (initializedComponents_) return;
    initializedComponents_ = true;
    std::stable_sort(components_.begin(), components_.end(), [](const auto& a, const auto& b) {
        if (a->Ordering() != b->Ordering()) return a->Ordering() < b->Ordering();
        return std::strcmp(a->Name(), b->Name()) < 0;
    });
    for (const auto& component : components_) component->OnComponentsInstalled();
}

void GameWorld::Tick(FixedNumber deltaTime) {
    if (hasEnded_) return;
    InitializeComponents();
    ++frame_;
    time_ += deltaTime;
    tickDeltaTime_ = deltaTime;
    for (const auto& component : components_) component->Tick();
}

void GameWorld::End() {
    if (hasEnded_) return;
    hasEnded_ = true;
    endResult_ = std::make_unique<WorldResultTO>();
    for (int team = 1; team <= Rules->NumberOfTeams(); ++team) {
        endResult_->scoresByTeam.push_back(Scores->GetTeamScore(team));
        WorldResultTeam result;
        result.team = team;
        for (const WorldPlayer* player : Players->EachTeamMember(team)) {
            result.players.emplace_back(player->GetResultTO());
        }
        endResult_->teams.emplace_back(std::move(result));
    }
    Ended.Dispatch();
}

int GameWorld::GetStateHashCode() const {
    const auto io = static_cast<uint32_t>(IO->FrameMessagesProcessedHash());
    const uint32_t world = static_cast<uint32_t>(Entities->GetStateHashCode()) +
                           static_cast<uint32_t>(Random->FirstSeed()) * 287 +
                           static_cast<uint32_t>(frame_) * 111643 +
                           static_cast<uint32_t>(Players->ActivePlayers().size()) * 7;
    return static_cast<int>(io % 4095 | world % 1048575 << STATE_HASH_IO_BITS);
}

std::string GameWorld::CreateWorldHashString(int hash) {
    char text[16];
    const auto bits = static_cast<uint32_t>(hash);
    std::snprintf(text, sizeof text, "%X.%X", bits >> STATE_HASH_IO_BITS, bits & 4095);
    return text;
}

}  // namespace grindle
