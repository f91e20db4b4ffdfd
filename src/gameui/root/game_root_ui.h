#pragma once

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "uikit/root/qz_root_ui.h"

namespace grindle {

class SafeRegions;

// Whether the width (0) or the height (1) of a window decides how large everything is.
float GetScalerMatch(glm::vec2 window);

// The root of the game's screens: the framework's, with the loading transitions, measures and safe
// regions of this game.
class GameRootUI : public QZRootUI, public RectListener {
  public:
    static constexpr const char* NAME = "RootUI";

    // Fits the scale and the layers to the screen as it is now.
    void ApplySafeZoneScreenConfig();
    // Fingers roll a little when they only tap, the more the finer the screen is.
    void RefreshDragThreshold();

    void OnWake() override;
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnStart() override { RefreshDragThreshold(); }
    void OnRectResized() override;

  private:
    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    SafeRegions* safeRegions_ = nullptr;
};

}  // namespace grindle
