#include "simulation/level/level_juggernaut_mode.h"

#include "config/gameplay/level_rules.h"
#include "simulation/bots/level_ai_manager.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {
const EffectTemplate* EffectOf(const WorldSetup& setup) {
    return static_cast<const LevelRuleJuggernaut&>(setup.Ruleset).juggernautEffect();
}
}  // namespace

void LevelJuggernautMode::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    if (EffectOf(*Setup)) {
        world.Entities->Removed.Add(Bind<&LevelJuggernautMode::OnEntityRemoved>(this));
    }
}

void LevelJuggernautMode::OnEntityRemoved(Entity& hero) {
    if (!hero.IsOwnersMainEntity()) return;
    if (juggernaut_ && juggernaut_->entity != &hero) return;
    Entity* attacker = hero.Abilities->TryGetRecentAttacker(FixedNumber::One);
    Entity* killer = attacker ? &attacker->GetRootParent() : nullptr;
    if (killer && killer->IsAlive()) {
        SetToJuggernaut(*killer);
    } else if (juggernaut_) {
        SetToFFa();
    }
}

// From the first juggernaut on the teams say who he is, not who is missing, so no bots come or go.
void LevelJuggernautMode::SetToJuggernaut(Entity& hero) {
    if (fillLock_.IsReleased()) {
        fillLock_ = World->FindComponent<LevelAiManager>()->AddOrRemoveFillerAisLock.Lock();
    }
    juggernaut_ = hero.Effects->Add(*EffectOf(*Setup), &hero, hero.Modifiers.Get(), nullptr);
    for (WorldPlayer* player : World->Players->ActivePlayers()) {
        if (player->Team > 0) {
            World->Players->ForceSetTeam(*player, player == &hero.Owner ? 1 : 2);
        }
    }
}

void LevelJuggernautMode::SetToFFa() {
    juggernaut_ = nullptr;
    int team = 0;
    for (WorldPlayer* player : World->Players->ActivePlayers()) {
        ++team;
        if (player->Team > 0) World->Players->ForceSetTeam(*player, team);
    }
}

void LevelJuggernautMode::Tick() {
    if (!juggernaut_ || !juggernaut_->entity->IsAlive()) return;
    accumulatedScore_ += World->TickDeltaTime();
    const int whole = accumulatedScore_.IntValue();
    if (whole < 1) return;
    accumulatedScore_ -= whole;
    World->Scores->AddTeamScore(juggernaut_->entity->Team(), whole);
}

}  // namespace grindle
