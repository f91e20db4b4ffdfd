#pragma once

#include "engine/ui/graphics/ui_image.h"
#include "foundation/core/ref.h"
#include "worldview/views/colour/auto_team_color.h"
#include "worldview/views/entity_view.h"

namespace grindle {

class GameWorld;

// The health of an entity as a ring around its feet, for kinds that a bar would hide.
class HealthBarRing : public Component {
  public:
    UiImage* hpRing = nullptr;
    AutoTeamColor* teamColors = nullptr;

    void Init(EntityView& view);

    void Inject(Container& scope) override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&HealthBarRing::hpRing, &HealthBarRing::teamColors>();
    }

  private:
    GameWorld* world_ = nullptr;
    Weak<EntityView> view_;
    Ref<Entity> entity_;
};

}  // namespace grindle
