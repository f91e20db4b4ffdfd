#pragma once

#include "foundation/core/ref.h"
#include "foundation/signals/connection.h"
#include "scenekit/pools/poolable.h"
#include "uikit/tracking/qz_ui_world_tracker.h"
#include "worldview/views/entity_view.h"

namespace grindle {

// What the rules of a level show for every hero.
class IPerEntityOverlay {
  public:
    virtual ~IPerEntityOverlay() = default;
    virtual void SetEntity(EntityView& view) = 0;
};

// An element of the UI that follows the view of an entity. It comes from the pool, and goes back
// there together with the view.
class PerEntityOverlayBase : public QZUIWorldTracker,
                             public IPerEntityOverlay,
                             public IPoolableScenoObject {
  public:
    void SetEntity(EntityView& view) override;
    // Gives the overlay back to the pool.
    void Remove();

    // The view that the overlay follows; null while it sleeps.
    EntityView* View() const { return view_.Get(); }
    Entity* GetEntity() const { return entity_; }

    void OnPoolSleep() override { CleanUp(); }
    void OnDestroy() override { CleanUp(); }
    void UpdateTracking() override;

  protected:
    // Called once there is a view to show.
    virtual void Init() { SetTracking(); }
    // The overlay's place, seen from that of the entity on the ground. Changes with its size.
    virtual glm::vec3 GetWorldOffset() const { return glm::vec3(0); }
    // Undoes Init, while the entity is still known.
    virtual void CleanUp();
    void OnTrackingTransformLost() override { Remove(); }

    void SetTracking();

  private:
    void OnViewRemoved(EntityView&) { Remove(); }

    Weak<EntityView> view_;
    Ref<Entity> entity_;
    Connection removed_;
};

}  // namespace grindle
