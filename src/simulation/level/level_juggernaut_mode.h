#pragma once

#include "foundation/core/ref.h"
#include "foundation/locks/locker.h"
#include "foundation/math/fixed_number.h"
#include "simulation/core/component.h"

namespace grindle {

class EffectGroup;
class Entity;

// One against all: whoever kills the juggernaut becomes the next one, and scores for as long as he
// lives. While there is none, everybody is on his own.
class LevelJuggernautMode : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "LevelJuggernautMode"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;
    void Tick() override;

  private:
    void OnEntityRemoved(Entity& hero);
    void SetToJuggernaut(Entity& hero);
    void SetToFFa();

    Ref<EffectGroup> juggernaut_;  // null while there is none
    FixedNumber accumulatedScore_;
    LockToken fillLock_;
};

}  // namespace grindle
