#pragma once

#include "engine/ui/graphics/ui_image.h"
#include "worldview/views/entity_view_component.h"

namespace grindle {

// Where a hero fell: how far somebody has come with helping him up.
class ReviveMark : public AbstactEntityViewComponent {
  public:
    UiImage* progress = nullptr;

    void OnUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&ReviveMark::progress>(); }

  protected:
    void Init(Entity&) override {}
};

}  // namespace grindle
