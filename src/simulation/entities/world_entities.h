#pragma once

#include <unordered_map>

#include "foundation/core/ref.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/core/component.h"
#include "simulation/entities/entity.h"

namespace grindle {

class EffectGroup;

// Makes entities with the components that their kind needs.
class EntityFactory : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "EntityFactory"; }
    int Ordering() const override { return 1; }

    // Makes an entity that is not in the world yet: whoever asked for it places it and adds it.
    Entity& Create(const EntityTemplate* entityTemplate, WorldPlayer& owner);
    SignalInTurn<Entity&> Created;
};

// The entities of the match. Everything that walks them relies on the order in which they came.
class WorldEntities : public AbstractWorldComponent {
  public:
    const char* Name() const override { return "WorldEntities"; }
    int Ordering() const override { return 11; }
    void Tick() override;

    const List<Ref<Entity>>& Entities() const { return entities_; }
    Entity* Get(int uid) const;
    int GetNextUniqueId() { return ++lastUniqueId_; }

    void Add(Entity& entity);
    // Removes at once; only between frames. In a frame, entities are marked and leave later.
    void Remove(Entity& entity);

    // Visits entities for as long as `visit` returns true. Those that join meanwhile are left out.
    template <class Visit>
    void ForEachTargetable(Visit visit) const {
        const size_t count = entities_.size();
        for (size_t i = 0; i < count; ++i) {
            Entity& entity = *entities_[i];
            if (entity.IsTargetable() && !visit(entity)) return;
        }
    }

    void PredictView(FixedNumber deltaTime);
    int GetStateHashCode() const;

    SignalInTurn<Entity&> Added;
    SignalInTurn<Entity&> Died;
    SignalInTurn<Entity&> Removed;
    SignalInTurn<Entity&> KillAssist;  // with the victim
    SignalInTurn<EffectGroup&> EffectAdded;
    SignalInTurn<Entity&, int> ProducedUltimate;

  private:
    void OnRemoving(Entity& entity);
    void RetireOld();
    void OnEntityDied(Entity& entity) { Died.Dispatch(entity); }
    void OnKillAssist(Entity& victim) { KillAssist.Dispatch(victim); }
    template <class Visit>
    void ForEachInTurn(Visit visit) const;

    // An entity that left is kept for this long; others look back at it for half a second at most.
    static constexpr int kFramesUntilRetired = 150;
    struct Gone {
        Ref<Entity> entity;
        int frame;
    };

    List<Ref<Entity>> entities_;
    std::unordered_map<int, Entity*> byUid_;
    List<Gone> gone_;
    int lastUniqueId_ = 0;
    bool ticking_ = false;
    bool backwards_ = false;  // every other frame, so that nobody is always first
};

}  // namespace grindle
