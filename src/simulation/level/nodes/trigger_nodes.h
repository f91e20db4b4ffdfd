#pragma once

#include "foundation/core/ref.h"
#include "simulation/level/nodes/level_node.h"

namespace grindle {

class CastData;
class EntityControlZone;

// Fires whenever it is enabled, so also when the match begins.
class LvlOnInitNode : public NodeOf<LvlOnInitTemplate> {
  public:
    using NodeOf::NodeOf;

  private:
    void OnEnable() override { TriggerAction(NodeTemplate.action.Get(), nullptr); }
};

// Fires when an entity comes into the world.
class LvlOnEntityCreateNode : public NodeOf<LvlOnEntityCreateTemplate> {
  public:
    using NodeOf::NodeOf;

  private:
    void OnEnable() override;
    void OnDisable() override;
    void OnEntityAdded(Entity& entity);
};

// Fires when an entity leaves the world: a moment after its death.
class LvlOnEntityDeathNode : public NodeOf<LvlOnEntityRemovedTemplate> {
  public:
    using NodeOf::NodeOf;

  private:
    void OnEnable() override;
    void OnDisable() override;
    void OnEntityRemoved(Entity& entity);
};

// Fires for casts: by whom and of what, or on whom; one cast may fire it several times.
class LvlOnEntityAbilityNode : public NodeOf<LvlOnEntityAbilityTemplate> {
  public:
    using NodeOf::NodeOf;

  private:
    void OnEnable() override;
    void OnDisable() override;
    void OnProducedAbility(CastData& cast);
    void OnProducedUltimate(Entity& entity, int tier);
    bool MatchesTargetsCount(const CastData& cast) const;
    void FireFor(Entity* entity);
};

// Puts a control zone into the arena while it is enabled, and fires when a team captures it.
class LvlOnControlZoneNode : public NodeOf<LvlOnControlZoneTemplate> {
  public:
    using NodeOf::NodeOf;

  private:
    void OnEnable() override;
    void OnDisable() override;
    void OnZoneCapture(EntityControlZone& zone, int team);
    Entity* FindCapturer(const EntityControlZone& zone) const;

    Ref<Entity> zone_;
};

}  // namespace grindle
