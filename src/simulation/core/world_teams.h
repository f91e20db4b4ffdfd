#pragma once

#include <string>
#include <vector>

#include "simulation/core/component.h"

namespace grindle {

// A team's collision bits: they keep teams out of each other's areas and bodies apart.
struct WorldTeam {
    explicit WorldTeam(int id);

    int Id;
    int AreaMask;          // 0 for teams without bits
    int InvertedAreaMask;  // the areas of every other team
    int EntitiesMask;
    int InvertedEntitiesMask;  // the bodies of every other team
    int SafeWalkMask;          // what its members must not walk into
    std::string Name;
};

// One record for each team number from 0, the neutral one, on.
class WorldTeams : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "WorldTeams"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    // A team by its number; null if the level has no such team, as for the free-for-all team.
    const WorldTeam* GetTeam(int team) const;
    // The masks of a team; those of a team without bits where it has none.
    const WorldTeam& MasksOf(int team) const;

    void SetName(int team, const std::string& name) {
        teams_[static_cast<size_t>(team)].Name = name;
    }

  private:
    std::vector<WorldTeam> teams_;
};

}  // namespace grindle
