#pragma once

#include "foundation/core/ref.h"
#include "foundation/math/fvector.h"
#include "simulation/entities/entity_component.h"

namespace grindle {

struct HeroRevivingSetting;

// Lies where a hero died. A team-mate who stays near for long enough brings the hero back.
class EntityRevivable : public AbstractEntityComponent {
  public:
    EntityRevivable(Entity& diedEntity, const HeroRevivingSetting& setting);
    const char* Name() const override { return "EntityRevivable"; }
    void Tick() override;
    void Retire() override;

    Entity& DiedEntity() const { return *diedEntity_; }
    // For views: who is at it, and how far.
    Entity* Reviver() const { return reviver_; }
    FixedNumber Progress() const { return revivingSeconds_ / reviveTimeSeconds_; }

  private:
    bool IsInRange(const Entity& other) const;
    Entity* FindReviver() const;
    void DoRevive();

    Ref<Entity> diedEntity_;
    FixedNumber windowSeconds_;  // left to begin
    const FixedNumber reviveTimeSeconds_;
    const FixedNumber healthPercent_;
    const FixedNumber range_;
    Ref<Entity> reviver_;
    FixedNumber revivingSeconds_;
};

}  // namespace grindle
