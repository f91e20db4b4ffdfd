#pragma once

#include <optional>

#include "foundation/locks/locker.h"
#include "foundation/math/fvector.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/core/component.h"

namespace grindle {

class CircleShape;
class Entity;
class WorldPlayer;
struct CharacterTO;

// Brings the players' heroes into the arena: first, again after a death, and when they change.
class LevelPlayersRespawner : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelPlayersRespawner"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;
    void Tick() override;

    // Spawns the hero that waits for the player; at the team's spawn point unless a place is given.
    void SpawnPlayerEntity(WorldPlayer& player, std::optional<FVector> position);
    void ReviveDiedPlayer(WorldPlayer& player, FVector position);
    FixedNumber CalculateRespawnTime(const WorldPlayer& player) const;
    // Dispatched when heroes that stood still until the round began may move.
    FastSignal<> PreStartUnlocked;

    // Holds a hero in place, unable to act; the tokens let it go.
    static void Hold(Entity& hero, List<LockToken>& tokens);

  private:
    bool MayChangeHero(const WorldPlayer& player) const;
    static void NoticeLeaving(WorldPlayer& player);
    void OnHeroLost(WorldPlayer& player) const;
    void TickWaiting(WorldPlayer& player);
    FVector GetSpawnPositionOffset(const WorldPlayer& player, const CircleShape& point) const;
    bool IsTaken(FVector place, const WorldPlayer& player) const;
    void AddEffects(Entity& hero, const WorldPlayer& player);

    List<LockToken> preStartLocks_;
};

}  // namespace grindle
