#pragma once

#include "engine/render/stage/drawable.h"
#include "foundation/core/ref.h"
#include "simulation/entities/entity.h"

namespace grindle {

struct AbilityTemplate;

// Where the user's weapon would hit, on the floor around his hero: a strip up to the next wall, a
// cone or an area. It fills while the weapon gets ready.
class AimMark : public Drawable {
  public:
    void Show(Entity& hero) { hero_ = hero; }
    void OnDestroy() override { hero_ = nullptr; }
    void Draw(DrawList& list) override;

  private:
    void DrawStrip(DrawList& list, FVector aim, float range, float width, float ready) const;
    void DrawCone(DrawList& list, FVector aim, float range, float width, float ready) const;
    void DrawArea(DrawList& list, FVector aim, float width, float ready) const;
    float ReadinessOf(const AbilityTemplate& ability) const;

    Ref<Entity> hero_;
};

}  // namespace grindle
