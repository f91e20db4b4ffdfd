#pragma once

#include "foundation/pools/block_store.h"
#include "foundation/routines/routine.h"
#include "simulation/core/component.h"

namespace grindle {

class Entity;
class ValueModifiers;
class WorldTask;
struct CharacterEntityTemplate;
struct EntityTemplate;

// One aspect of an entity. Attached when the entity joins the world, ticked every frame in the
// order in which the components were added, told when the entity leaves.
class AbstractEntityComponent : public AbstractComponent, public InBlockStore {
  public:
    using AbstractComponent::SetParent;
    // Called once all components of the entity know it, so each may turn to any other.
    virtual void SetParent(Entity& /*parent*/) {}
    // Tells the component its entity: first of all, and only once.
    void Attach(Entity& parent);
    virtual void Tick() {}
    virtual void OnRemoved() {}
    // Lets go of what the component refers to; see Entity::Retire.
    virtual void Retire() {}

    // Null until attached. The entity outlives its components, so this is a plain pointer.
    Entity* entity = nullptr;

    const EntityTemplate& Template() const;
    const CharacterEntityTemplate* CharacterTemplate() const;
    ValueModifiers& Modifiers() const;

    // Runs a routine that ends with the entity.
    WorldTask& StartTask(Routine routine);

    // For example "[EntityShield hero(10) 4@(1, 2)]".
    std::string ToString() const;
    virtual const char* Name() const = 0;
};

}  // namespace grindle
