#pragma once

#include "engine/ui/graphics/label.h"
#include "foundation/core/ref.h"
#include "foundation/signals/connection.h"
#include "simulation/effects/effect_group.h"
#include "worldview/overlays/segmented_bar_element.h"

namespace grindle {

class EntityView;

// The most important buff on an entity, with the time that it still lasts. A weaker one that
// outlives it is not shown again.
class BuffDisplayView : public Component {
  public:
    SceneObject* prototype = nullptr;  // all of it; hidden without a buff
    SegmentedBarElement* bar = nullptr;
    Label* text = nullptr;
    Label* time = nullptr;

    void Init(Entity& entity, EntityView& view);
    void CleanUp();

    void OnUpdate() override;
    void OnDestroy() override { CleanUp(); }

    static constexpr auto Fields() {
        using B = BuffDisplayView;
        return FieldsOf<&B::prototype, &B::bar, &B::text, &B::time>();
    }

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnEffectAdded(EffectGroup& group);

    Connection added_;
    Ref<EffectGroup> active_;
};

}  // namespace grindle
