#pragma once

#include "match/views/entity_view.h"

namespace grindle {

class MeshDrawable;
class WorldScenoHooks;

// Flags, carts, power-ups, fields of thorns: lies where its entity is.
class ThingView : public EntityView {};

// The plate of a zone: in the colour of its owner, filled as far as somebody takes it.
class ControlZoneView : public EntityView {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    void OnShown() override;

    WorldScenoHooks* hooks_ = nullptr;
    MeshDrawable* plate_ = nullptr;
};

}  // namespace grindle
