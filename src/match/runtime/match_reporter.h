#pragma once

#include <memory>
#include <vector>

#include "config/modifiers/value_modifiers.h"
#include "foundation/core/ref.h"
#include "meta/match/match_report.h"
#include "simulation/players/entity_stats_tracker.h"

namespace grindle {

class Entity;
class GameWorld;
class WorldPlayer;

// Watches what the user does with each of his heroes, and tells at the end what the match was like
// for him. It changes nothing in the world.
class MatchReporter : public Live {
  public:
    // Former number: the relay's for the user, before his program was started anew.
    explicit MatchReporter(GameWorld& world, int formerNumber = 0);

    // The report, to be asked for once, when the world has ended.
    MatchReport Finish();

  private:
    // What a hero has learned, over all lives that the user played him.
    struct HeroXpGain {
        HeroXpGain(const EntityTemplate& hero, GameWorld& world) : Hero(hero), Tracker(world) {}
        const EntityTemplate& Hero;
        EntityStatsTracker Tracker;
        Ref<ValueModifiers> Modifiers;
        FixedNumber Xp;
    };

    void OnEntityAdded(Entity& entity);
    void EndTrackingAndCollectXp();
    void Follow(const WorldPlayer& player);
    void AddBestPlaces(MatchReport& report) const;

    GameWorld& world_;
    std::vector<std::unique_ptr<HeroXpGain>> gains_;  // in the order in which they were played
    HeroXpGain* current_ = nullptr;

    // Who comes back over a new line may have to begin as somebody new.
    const int formerNumber_;
    const WorldPlayer* player_ = nullptr;  // who played last
    bool wasUser_ = false;                 // the user, and not somebody else with the same account
    PlayerStats lives_;                    // figures of his heroes
    PlayerStats formerLives_;              // and of the players whom the user was before
};

}  // namespace grindle
