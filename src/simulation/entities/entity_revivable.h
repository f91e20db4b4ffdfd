#pragma once

#include "foundation/core/ref.h"
#include "foundation/math/fvector.h"
#include "simulation/entities/entity_component.h"
#include "simulation/entities/entity_objective_interest.h"

namespace grindle {

struct HeroRevivingSetting;

// Lies where a hero died. A team-mate who stays near for long enough brings the hero back; bots who
// have nobody to fight come and do so.
class EntityRevivable : public AbstractEntityComponent, public IEntityObjectiveInterest {
  public:
    EntityRevivable(Entity& diedEntity, const HeroRevivingSetting& setting);
    const char* Name() const override { return "EntityRevivable"; }
    using AbstractEntityComponent::SetParent;
    void SetParent(Entity& parent) override;
    void Tick() override;
    void OnRemoved() override;
    void Retire() override;

    FVector Position() const override;
    FixedNumber ZoneRadius() const override { return range_ * FixedNumber::Half; }
    bool Enabled() const override { return true; }
    bool IsHighPriorityFor(const Entity& other) const override;

    // For views: who is reviving the hero, and how far that has come.
    Entity* Reviver() const { return reviver_; }
    FixedNumber Progress() const { return revivingSeconds_ / reviveTimeSeconds_; }

  private:
    bool IsInRange(const Entity& other) const;
    Entity* FindReviver() const;
    void DoRevive();

    Ref<Entity> diedEntity_;
    FixedNumber windowSeconds_;  // left to begin a revival
    const FixedNumber reviveTimeSeconds_;
    const FixedNumber healthPercent_;
    const FixedNumber range_;
    Ref<Entity> reviver_;
    FixedNumber revivingSeconds_;
};

}  // namespace grindle
