#pragma once

#include "worldview/views/entity_view.h"

namespace grindle {

// A part of the view of an entity. It finds the EntityView on its object, or above it, and is given
// the entity as soon as that has one; a pooled view gets another one each time it is used.
class AbstactEntityViewComponent : public Component, public IPoolableScenoObject {
  public:
    void OnEnable() override { TryFindView(); }  // the component has its services by now
    void OnStart() override;
    void OnDestroy() override;
    void OnPoolSleep() override { Unbind(); }

    EntityView* View() const { return view_.Get(); }
    // The entity that is shown; null until it is bound.
    Entity* GetEntity() const { return entity_; }

  protected:
    virtual void Init(Entity& entity) = 0;
    // Undoes Init; the entity is still there.
    virtual void CleanUp() {}

  private:
    void TryFindView();
    void OnInit(Entity& entity);
    void Unbind();

    Weak<EntityView> view_;
    Ref<Entity> entity_;
};

// The view of whatever is no hero: stands where its entity is seen.
class BasicEntityView : public AbstactEntityViewComponent {
  public:
    void OnUpdate() override;

  protected:
    void Init(Entity&) override {}
};

}  // namespace grindle
