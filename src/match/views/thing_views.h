#pragma once

#include "match/views/entity_view_component.h"

namespace grindle {

class MeshDrawable;
class WorldScenoHooks;

// The plate of a zone: in the colour of its owner, filled as far as somebody takes it.
class ControlZoneView : public AbstactEntityViewComponent {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    void Init(Entity& entity) override;

    WorldScenoHooks* hooks_ = nullptr;
    MeshDrawable* plate_ = nullptr;
};

}  // namespace grindle
