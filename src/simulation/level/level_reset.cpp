#include "simulation/level/level_reset.h"

#include "foundation/locks/locker.h"
#include "foundation/utils/lists.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_tasks.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_players_respawner.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

template <class Visit>
void ForEachTeamEntity(const GameWorld& world, Visit visit) {
    const List<Ref<Entity>> entities = world.Entities->Entities();
    for (const Ref<Entity>& entity : entities) {
        if (entity->Team() > 0) visit(*entity);
    }
}

void SetRespawnTimes(const GameWorld& world, FixedNumber seconds) {
    for (WorldPlayer* player : world.Players->ActivePlayers()) {
        player->HeroSecondsToRespawn = seconds;
    }
}

// Heroes that cannot move or act until this object ends.
class HeldHeroes {
  public:
    ~HeldHeroes() {
        for (LockToken& token : tokens_) token.Release();
    }
    void Hold(Entity& hero) {
        if (Contains(uids_, hero.Uid)) return;
        uids_.push_back(hero.Uid);
        LevelPlayersRespawner::Hold(hero, tokens_);
    }

  private:
    List<int> uids_;
    List<LockToken> tokens_;
};

}  // namespace

Routine ResetLevel(GameWorld& world, FixedNumber duration) {
    {
        HeldHeroes frozen;
        for (FixedNumber left = FixedNumber::Quarter; left >= 0; left -= world.TickDeltaTime()) {
            ForEachTeamEntity(world, [&](Entity& entity) { frozen.Hold(entity); });
            co_await NextFrame{};
        }
        ForEachTeamEntity(world, [](Entity& entity) {
            entity.MarkForRemoval();
            entity.Abilities->ClearReceivedDeadlyCastData();
        });
    }
    SetRespawnTimes(world, duration);
    co_await NextFrame{};

    HeldHeroes waiting;
    for (FixedNumber left = duration; left > 0;) {
        left = FixedMath::Max(left - world.TickDeltaTime(), FixedNumber::Zero);
        // Heroes are back about a second before the match goes on.
        SetRespawnTimes(world, FixedMath::Min(FixedNumber::Two, left - 1));
        for (WorldPlayer* player : world.Players->ActivePlayers()) {
            if (player->HasActiveEntity()) waiting.Hold(*player->GetEntity());
        }
        co_await NextFrame{};
    }
}

void LevelRoundResetAfterEachScore::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    world.Scores->TeamScoreChanged.Add(
        Bind<&LevelRoundResetAfterEachScore::OnTeamScoreChanged>(this));
}

void LevelRoundResetAfterEachScore::OnTeamScoreChanged(int, int) {
    const int seconds2dp = World->Rules->Rule().resetCountdownSecsAtEachScore2dp;
    World->Tasks->Start(ResetLevel(*World, FixedNumber::FromTwoDecimal(seconds2dp)), nullptr);
}

}  // namespace grindle
