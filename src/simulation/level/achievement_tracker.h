#pragma once

#include <memory>
#include <vector>

#include "foundation/core/ref.h"
#include "foundation/signals/signal.h"
#include "simulation/core/component.h"
#include "simulation/level/achievement_detector.h"

namespace grindle {

class Entity;

// Tells the views of special kills. What they hear depends on the user, so nothing in the match may
// listen.
class AchievementTracker : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "AchievementTracker"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;

    Signal<WorldPlayer&, const AchievementDetector::Achievement&> AchievementGained;

  private:
    void OnEntityDied(Entity& entity);
    bool IsDefending(const Entity& killer) const;

    std::unique_ptr<AchievementDetector> detector_;  // null where the level does not want it
    std::vector<Ref<Entity>> zones_;                 // those of the level's rules
};

}  // namespace grindle
