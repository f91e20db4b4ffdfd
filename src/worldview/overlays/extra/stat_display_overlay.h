#pragma once

#include <vector>

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "worldview/overlays/per_entity_overlay_base.h"
#include "worldview/views/colour/auto_team_color.h"

namespace grindle {

class GameWorld;
class LvlWithinAreaNode;

// Over a hero: the kills of this life, which a place in the arena turns into score, and how long he
// still has to stay there.
class StatDisplayOverlay : public PerEntityOverlayBase {
  public:
    AutoTeamColor* teamColor = nullptr;
    SceneObject* RootVisibility = nullptr;  // seen while there are kills
    Label* killsThisSpawn = nullptr;
    UiImage* timerImage = nullptr;

    void Inject(Container& scope) override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using S = StatDisplayOverlay;
        return FieldsOf<&S::teamColor, &S::RootVisibility, &S::killsThisSpawn, &S::timerImage>(
            PerEntityOverlayBase::Fields());
    }

  protected:
    void Init() override;
    glm::vec3 GetWorldOffset() const override;

  private:
    float TimeToStay() const;

    GameWorld* world_ = nullptr;
    std::vector<const LvlWithinAreaNode*> withinAreasToTrack_;
};

}  // namespace grindle
