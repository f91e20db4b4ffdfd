/*
 * Looks up the layout's spawn circles once, when built, and then picks from them by team. The
 * world must already hold those shapes, and they must outlive this object, which keeps mere
 * pointers. A team with a list in the layout does not fall back to the shared circles, even if
 * none of its ids was found.
 */
#include "simulation/spatial/spawn_points.h"

#include <algorithm>

#include "config/gameplay/layout.h"
#include "config/gameplay/level_nodes.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {

SpawnPoints::SpawnPoints(const WorldLayoutTemplate& layout, const PhysicsWorld& world)
    : shared_(world.FindShapesFromIds<CircleShape>(layout.teamSpawnPoints)) {
    for (const auto& list : layout.teamSpawnPointsByTeamId) {
        auto team = std::ranges::find(teams_, list->identifierId, &Team::id);
        if (team == teams_.end()) team = teams_.insert(team, {.id = list->identifierId});
        const Circles circles = world.FindShapesFromIds<CircleShape>(list->nodeIds);
        team->circles.insert(team->circles.end(), circles.begin(), circles.end());
    }
    for (const Team& team : teams_) {
        all_.insert(all_.end(), team.circles.begin(), team.circles.end());
    }
    all_.insert(all_.end(), shared_.begin(), shared_.end());
}

CircleShape* SpawnPoints::GetFirst(int team) const {
    const auto own = std::ranges::find(teams_, team, &Team::id);
    if (own == teams_.end()) return GetShared(team);
    return own->circles.empty() ? nullptr : own->circles[0];
}

CircleShape* SpawnPoints::GetNext(int team, bool isSpawningNow) {
    const auto own = std::ranges::find(teams_, team, &Team::id);
    if (own == teams_.end()) return GetShared(team);
    if (own->circles.empty()) return nullptr;
    // With two circles the picks run 0, 1, 0 and so on, as spawned keeps growing.
    CircleShape* next = own->circles[own->spawned % own->circles.size()];
    if (isSpawningNow) ++own->spawned;
    return next;
}

CircleShape* SpawnPoints::GetShared(int team) const {
    // With two shared circles team 3 gets (3 - 1) % 2 = 0, the same one as team 1.
    return shared_.empty() ? nullptr : shared_[static_cast<size_t>(team - 1) % shared_.size()];
}

}  // namespace grindle
