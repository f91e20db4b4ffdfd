#pragma once

#include "engine/objects/fields.h"
#include "foundation/core/ref.h"
#include "simulation/entities/entity.h"

namespace grindle {

class EntityView;
class WorldScenoHooks;

// A mark in the arena that belongs to the user's hero. It reads what he does in every frame, after
// everything has moved, and ends with him.
class HeroMark : public Component {
  public:
    bool destroyWhenEntityDestroyed = true;  // or the mark stays as it was last

    void Inject(Container& scope) override;
    void OnLateUpdate() override;
    void OnDestroy() override { hero_ = nullptr; }

    static constexpr auto Fields() { return FieldsOf<&HeroMark::destroyWhenEntityDestroyed>(); }

  protected:
    virtual void UpdateMark() = 0;

    Entity& Hero() const { return *hero_; }
    EntityView& View() const { return *view_.Get(); }
    // Puts the object where the hero stands, and turns it with the camera.
    void StandWithHero() const;

  private:
    Ref<Entity> hero_;
    Weak<EntityView> view_;
};

}  // namespace grindle
