#pragma once

namespace grindle {

class Entity;
class GameWorld;

// A weapon that stands in the arena for all of a team, such as a cannon. Levels name it, and the
// point from which it is aimed, by the label of what they spawn.
struct TeamWeapon {
    // A team's weapon, and the point from which it is aimed; each is null where there is none.
    static Entity* Find(const GameWorld& world, int team);
    static Entity* FindOverview(const GameWorld& world, int team);
};

}  // namespace grindle
