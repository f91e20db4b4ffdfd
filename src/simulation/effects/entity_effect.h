#pragma once

#include "config/modifiers/value_modifiers.h"
#include "simulation/core/component.h"
#include "simulation/effects/effect_group.h"

namespace grindle {

// One behaviour of an effect. Made with its group, started once the group's delay is over, stepped
// with it and ended with it. To stop early it ends the group; an effect never ends alone.
class EntityEffect : public AbstractComponent, public InBlockStore {
  public:
    virtual const char* Name() const = 0;
    using AbstractComponent::SetParent;
    // Takes up the effect's group. Overrides call this first.
    virtual void SetParent(EffectGroup& group) {
        Parent = &group;
        entity = group.entity;
        AbstractComponent::SetParent(*entity->World);
    }
    virtual void Tick() {}
    // Undoes what SetParent began. Called once, and only if SetParent was called.
    virtual void End() {}

    EffectGroup* Parent = nullptr;
    Entity* entity = nullptr;  // who carries the effect
    Entity* EffectGiver() const { return Parent->EffectGiver; }
    ValueModifiers* Modifiers() const { return Parent->Modifiers; }
    FixedNumber GetModified(const Box<ModifiableValue>& value, int defaultValue = 0) const {
        return ValueModifierUtils::GetModified(value, Modifiers(), defaultValue);
    }
};

// A behaviour with the record that configures it.
template <class T>
class AbstractEntityEffect : public EntityEffect {
  public:
    explicit AbstractEntityEffect(const T& record) : settings(record) {}
    const T& settings;
};

}  // namespace grindle
