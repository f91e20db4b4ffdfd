#pragma once

#include "config/gameplay/abilities.h"
#include "simulation/combat/cast_data.h"
#include "simulation/core/component.h"

namespace grindle {

// Whom a cast hits: everybody near a point, or in front of the caster, whom the ability may hit and
// the caster can see. Best target first.
class WorldAbilityTargeting : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "WorldAbilityTargeting"; }
    int Ordering() const override { return 14; }

    // Fills an empty list with targets, looked for where they stood in that frame (0: where they
    // are), so a player hits what he saw.
    void FindTargets(Entity& producer, const AbilityTemplate& ability, FVector aimPosition,
                     List<CastDataTarget>& results, const ValueModifiers* modifiers, int frame);

    // Whether one entity may hit another with the ability, wherever they are.
    static bool TargetingMatches(const Entity& self, const AbilityTemplate& ability,
                                 const Entity& other);
    // Whether these types mean an entity; none: enemies. What is no threat targets only itself.
    static bool TargetTypeMatches(const List<TargetingType>& types, const Entity& self,
                                  const Entity& other);
    // The order of targets: the higher score first, then the older entity.
    static bool ComesBefore(const CastDataTarget& a, const CastDataTarget& b);

  private:
    struct Search;
    void FindLineSightTargets(const Search& search, List<CastDataTarget>& results);
    void FindLocationalTargets(const Search& search, FVector center, List<CastDataTarget>& results);
    bool CanSee(const Search& search, FVector from, FVector direction, FixedNumber distance) const;
    void Order(const AbilityTemplate& ability, List<CastDataTarget>& results);
};

}  // namespace grindle
