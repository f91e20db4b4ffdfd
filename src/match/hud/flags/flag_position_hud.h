#pragma once

#include "engine/ui/ui_rect.h"
#include "match/hud/level/world_view_play_linked.h"
#include "worldview/views/colour/auto_team_color.h"

namespace grindle {

class Entity;
class LvlPickupFlagSpawnNode;

// Where the flag is between the places that both teams want to bring it to.
class FlagPositionHud : public MatchPanel {
  public:
    AutoTeamColor* currentlyHoldingColor = nullptr;
    SceneObject* visibleRoot = nullptr;  // seen while the user has a hero
    UiRect* positionIndicator = nullptr;
    UiRect* positionTop = nullptr;  // at home with the user
    UiRect* positionBot = nullptr;  // at home with the others

    void OnInjected() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using F = FlagPositionHud;
        return FieldsOf<&F::currentlyHoldingColor, &F::visibleRoot, &F::positionIndicator,
                        &F::positionTop, &F::positionBot>();
    }

  private:
    float WayHome(const Entity& flag) const;

    const LvlPickupFlagSpawnNode* flagNode_ = nullptr;
};

}  // namespace grindle
