#pragma once

#include <string>

#include "engine/objects/fields.h"
#include "match/views/entity_view.h"

namespace grindle {

class MeshDrawable;
class ViewContent;
class WorldScenoHooks;

// Flags, carts, power-ups, fields of thorns: lies where its entity is, and may turn round.
class ThingView : public EntityView {
  public:
    float spin = 0;  // degrees a second

    void OnUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&ThingView::spin>(); }
};

// A shot flies at the height of the muzzle, looks where it flies, and bursts where it ends.
class ShotView : public EntityView {
  public:
    std::string burst;  // the prototype of that

    void Inject(Container& scope) override;

    static constexpr auto Fields() { return FieldsOf<&ShotView::burst>(); }

  private:
    void OnShown() override;
    void OnEnded() override;

    ViewContent* content_ = nullptr;
};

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
