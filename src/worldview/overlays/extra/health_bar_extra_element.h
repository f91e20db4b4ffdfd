/*
 * Passes the start and the clean-up of a health bar on to its optional combo and buff displays,
 * either of which may be absent.
 */
#pragma once

#include "worldview/overlays/extra/buff_display_view.h"
#include "worldview/overlays/extra/combo_counter_view.h"
#include "worldview/views/entity_view.h"

namespace grindle {

// What a health bar may show besides health.
class HealthBarExtraElement : public Component {
  public:
    ComboCounterView* combo = nullptr;
    BuffDisplayView* buff = nullptr;

    void Init(EntityView& view) const {
        // The entity is dereferenced here, so the view must have one whenever a display is set.
        if (combo) combo->Init(*view.GetEntity(), view);
        if (buff) buff->Init(*view.GetEntity(), view);
    }
    void CleanUp() const {
        if (combo) combo->CleanUp();
        if (buff) buff->CleanUp();
    }

    static constexpr auto Fields() {
        return FieldsOf<&HealthBarExtraElement::combo, &HealthBarExtraElement::buff>();
    }
};

}  // namespace grindle
