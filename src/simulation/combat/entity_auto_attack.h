#pragma once

#include "simulation/combat/ability_state.h"
#include "simulation/entities/entity_component.h"

namespace grindle {

// Fires a weapon by itself whenever an enemy is in range.
class EntityAutoAttack : public AbstractEntityComponent {
  public:
    const char* Name() const override { return "EntityAutoAttack"; }
    using AbstractEntityComponent::SetParent;
    void SetParent(Entity& parent) override;
    void Tick() override;
    void OnRemoved() override;

    bool Enabled = true;
    const AbilityState& AutoAttackState() const { return *state_; }
    bool CanStartAttack() const;
    bool CanAttack(const Entity& target) const;

  private:
    Entity* ChooseTarget(const List<Entity*>& targets) const;
    void OnStartedPreProduceAbility(const AbilityTemplate& ability);
    void ForgetFacing() { queuedFacing_ = FVector(); }

    AbilityState* state_ = nullptr;
    bool aimsAtEnemies_ = false;  // though the ability itself targets only its caster
    FixedNumber range_;
    FixedNumber waitedTime_;
    FVector queuedFacing_;  // taken up when the next ability starts
    List<Entity*> targets_;
};

}  // namespace grindle
