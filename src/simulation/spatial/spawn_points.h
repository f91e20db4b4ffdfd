#pragma once

#include <vector>

#include "simulation/spatial/circle_shape.h"

namespace grindle {

class PhysicsWorld;
struct WorldLayoutTemplate;

// Where heroes enter an arena. A team has circles of its own, or else one of a list that all teams
// share. Teams count from 1. Every answer is null when there is no such circle.
class SpawnPoints {
  public:
    using Circles = std::vector<CircleShape*>;

    SpawnPoints() = default;
    SpawnPoints(const WorldLayoutTemplate& layout, const PhysicsWorld& world);

    const Circles& Shared() const { return shared_; }
    const Circles& All() const { return all_; }  // the teams' own, then the shared

    CircleShape* GetFirst(int team) const;
    // A team's own circles take turns. A preview (isSpawningNow false) does not end the turn.
    CircleShape* GetNext(int team, bool isSpawningNow);

    // Any circle, but none a second time before all had their turn. Random has an
    // int NextIndex(int count), which draws nothing when there is nothing to choose from.
    template <class Random>
    CircleShape* TakeRandom(Random& random) {
        if (bag_.empty()) bag_ = all_;
        if (bag_.empty()) return nullptr;
        const auto drawn = bag_.begin() + random.NextIndex(static_cast<int>(bag_.size()));
        CircleShape* circle = *drawn;
        bag_.erase(drawn);
        return circle;
    }

  private:
    struct Team {
        int id;
        Circles circles;
        size_t spawned = 0;
    };
    CircleShape* GetShared(int team) const;

    Circles shared_;
    std::vector<Team> teams_;  // those that have circles of their own
    Circles all_;
    Circles bag_;  // what is still to be drawn
};

}  // namespace grindle
