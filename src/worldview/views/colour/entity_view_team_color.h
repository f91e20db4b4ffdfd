#pragma once

#include "foundation/signals/connection.h"
#include "worldview/views/colour/auto_team_color.h"

namespace grindle {

class Entity;
class EntityView;

// Shows the team of an entity: that of the view around it, or of another view that it is given.
class EntityViewTeamColor : public AutoTeamColor {
  public:
    // Objects that are hidden until they have their colour.
    std::vector<SceneObject*> EnableAfterSetColor;         // from the beginning,
    std::vector<SceneObject*> EnableAfterSetColorOnStart;  // and from the first frame on

    // Shows the team of this view; null leaves it without a team.
    void SetEntityView(EntityView* view);

    void OnWake() override;
    void OnStart() override;
    void OnPoolAwake() override;
    void OnPoolSleep() override;
    void OnDestroy() override { SetEntityView(nullptr); }

    static constexpr auto Fields() {
        return FieldsOf<&EntityViewTeamColor::EnableAfterSetColor,
                        &EntityViewTeamColor::EnableAfterSetColorOnStart>(AutoTeamColor::Fields());
    }

  protected:
    void UpdateColors() override;

  private:
    void FindEntityView();
    void OnEntityInit(Entity& entity);

    Weak<EntityView> entityView_;
    Connection inited_;
};

}  // namespace grindle
