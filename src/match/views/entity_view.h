#pragma once

#include "engine/objects/component.h"
#include "foundation/core/ref.h"
#include "simulation/entities/entity.h"

namespace grindle {

// What is seen of one entity: the base of the views of heroes, shots and things. It stands where
// the entity is drawn between two frames of the match.
//
// The match calls its listeners in the middle of a frame, and nothing that they do may disturb it.
// So they only take notes, and views act on them when the picture is updated.
class EntityView : public Component {
  public:
    void Show(Entity& entity);
    Entity* GetEntity() const { return entity_; }
    // The entity is dead or gone. Most views end with it.
    bool HasEnded() const {
        return entity_->NeedsRemoving || (entity_->HasBaseHealth() && entity_->IsDead());
    }

    void OnUpdate() override;
    void OnDestroy() override { entity_ = nullptr; }

  protected:
    virtual void OnShown() {}
    virtual void OnEnded();
    virtual void Follow();
    float height_ = 0;

  private:
    Ref<Entity> entity_;
    bool ended_ = false;
};

}  // namespace grindle
