#pragma once

#include <optional>

#include "foundation/core/ref.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/players/player_stats.h"

namespace grindle {

class CastData;
class Entity;
class GameWorld;
struct CastDataTarget;

// Fills a player's figures by listening to his hero. Times are booked when the hero is left.
class EntityStatsTracker : public Live {
  public:
    explicit EntityStatsTracker(GameWorld& world) : world_(world) {}

    PlayerStats Stats;
    void SetPlayerEntity(Entity* newEntity);
    // Books the result of the round for the player, who is in that team now; called once, when the
    // world has ended.
    void EndRound(int team);

    // Killing blows since the hero spawned, less those that were turned into score.
    int GetKillsThisSpawn() const { return killsThisSpawn_; }
    void ResetKillsThisSpawn(bool fromDeath);
    int RemoveKillsThisSpawn(int amount, bool fromDeath);
    // Tells the amount asked for, and whether the hero died. Comes before the count changes.
    FastSignal<int, bool> KillsThisSpawnChanged;

  private:
    void Listen(Entity& entity, bool on);
    void RecordPlayedTime();
    void OnHealthChanged(Entity& entity, FixedNumber before);
    void OnProducedDamage(CastData& cast, CastDataTarget& target);
    void OnReceivedDamage(CastData& cast, CastDataTarget& target);
    void OnTakenOverByAi(bool before, bool now);
    void OnStatAdded(PlayerStatKey key, FixedNumber value) { Stats.Add(key, value); }
    void OnStatSet(PlayerStatKey key, FixedNumber value);

    GameWorld& world_;
    Ref<Entity> entity_;
    struct Stay {
        FixedNumber startedTime;
        FixedNumber secondsInsideControlZone;
    };
    std::optional<Stay> stay_;
    std::optional<FixedNumber> takenOverSince_;
    FixedNumber takenOverDuration_;
    int killsThisSpawn_ = 0;
};

}  // namespace grindle
