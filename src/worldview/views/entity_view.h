#pragma once

#include "engine/objects/component.h"
#include "engine/objects/scene_object.h"
#include "foundation/core/ref.h"
#include "foundation/signals/signal.h"
#include "scenekit/pools/poolable.h"
#include "simulation/entities/entity.h"

namespace grindle {

// Binds an object of the scene to an entity of the match. The components beside it (see
// AbstactEntityViewComponent) give it its look. It ends with its entity, or goes back to its pool.
//
// The match calls its listeners in the middle of a frame, and nothing that they do may disturb it.
// So views only take notes there, and act on them when the picture is updated.
class EntityView : public Component, public IPoolableScenoObject {
  public:
    static constexpr int kLayer = 11;

    // Whether the view ends by itself. A component that shows the end of its entity switches this
    // off, and takes the object away when it is done.
    bool AutoRemove = true;
    Signal<Entity&> Inited;
    Signal<EntityView&> Removed;  // the view goes, but its entity is still there

    void Init(Entity& entity);
    Entity* GetEntity() const { return entity_; }
    bool HasInitialised() const { return initialised_; }
    bool WasPooled() const { return pooled_; }
    glm::vec3 Position() const { return Object().transform.Position(); }
    // Whether the entity is dead or gone.
    bool HasEnded() const {
        return entity_->NeedsRemoving || (entity_->HasBaseHealth() && entity_->IsDead());
    }
    // Gives the view back to its pool, or destroys it.
    void TakeAway();
    // To be called after parts were added: all are on the layer of views.
    void UpdateLayers();

    void OnWake() override;
    void OnUpdate() override;
    void OnDestroy() override { CleanUp(); }
    void OnPoolAwake() override { pooled_ = true; }
    void OnPoolSleep() override { CleanUp(); }

  private:
    void CleanUp();

    Ref<Entity> entity_;
    bool initialised_ = false;
    bool pooled_ = false;
};

}  // namespace grindle
