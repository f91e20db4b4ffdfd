#pragma once

#include "engine/ui/graphics/ui_image.h"
#include "worldview/overlays/flags/abstract_flag_overlay.h"
#include "worldview/views/colour/auto_team_color.h"

namespace grindle {

class GameRootUI;
class LvlPickupFlagSpawnNode;
class ScenoObjectPooling;
struct UIOverlayConfig;

// A badge over who scores by holding the flag. It fills up, and each full point flies off to the
// score.
class FlagOverlay : public AbstractFlagOverlay {
  public:
    UiImage* pointFillImg = nullptr;
    SceneObject* pointScoredPosition = nullptr;  // where points start; none: at this object
    AutoTeamColor* teamColor = nullptr;

    void Inject(Container& scope) override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using F = FlagOverlay;
        return FieldsOf<&F::pointFillImg, &F::pointScoredPosition, &F::teamColor>(
            AbstractFlagOverlay::Fields());
    }

  protected:
    void Init() override;

  private:
    void SpawnPoint(Entity& carrier);

    WorldScenoHooks* hooks_ = nullptr;
    GameRootUI* ui_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    const UIOverlayConfig* looks_ = nullptr;
    const LvlPickupFlagSpawnNode* flagNode_ = nullptr;
    float lastPercent_ = 0;
};

}  // namespace grindle
