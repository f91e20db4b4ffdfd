#pragma once

#include <vector>

#include "engine/render/colour.h"
#include "foundation/core/live.h"

namespace grindle {

class Container;
class Entity;
class EntityView;
class GameWorld;

// What views ask all the time: who the user is, on which side, and in which colour a team is seen.
class WorldScenoHooks : public Live {
  public:
    void Inject(Container& scope);

    Entity* UserEntity() const;
    int UserTeam() const;            // 0 without a user
    int UserOrSpectateTeam() const;  // who only watches sees the match as team 1

    // As the user sees them: the own team is blue, whatever its number.
    Colour GetTeamColor(int team) const { return GetTeamColor(team, UserTeam()); }
    Colour GetTeamColor(int team, int myTeam) const;
    bool IsFoe(int team) const { return team != 0 && team != UserOrSpectateTeam(); }

  private:
    GameWorld* world_ = nullptr;
    std::vector<Colour> teamColors_;  // neutral, the own team, the others
};

}  // namespace grindle
