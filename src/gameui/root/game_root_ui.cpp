/*
 * Fits the root canvas to the window and registers the loading transitions.
 * ApplySafeZoneScreenConfig is the centre of it: it runs once the services are injected and again
 * on later resizes, works out one screen config, and hands it to the elements found from this
 * object. The drag threshold is refreshed at its end, and once more on start.
 */
#include "gameui/root/game_root_ui.h"

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/events/event_system.h"
#include "foundation/logging/logger.h"
#include "gameui/root/root_ui.h"
#include "uikit/root/safe_regions.h"
#include "uikit/transitions/qz_ui_transitions.h"

namespace grindle {

void GameRootUI::OnWake() {
    QZRootUI::OnWake();
    Object().name = NAME;
}

void GameRootUI::Inject(Container& scope) {
    scope.Get(assets_, gameConfig_, safeRegions_);
}

void GameRootUI::OnInjected() {
    const UICommonConfig& common = UiCommonOf(gameConfig_->Data());
    const auto add = [&](const ScenoAsset* asset, const char* name) {
        // An asset that does not load is left out, and its name stays unregistered.
        if (auto* prototype = assets_->Load<SceneObject>(asset)) {
            Transitions().RegisterTransitionType(prototype, name);
        }
    };
    add(common.transitionLoading(), RootUI::TRANSITION_DEFAULT);
    add(common.transitionQuickLoad(), RootUI::TRANSITION_QUICK);
    ApplySafeZoneScreenConfig();
}

// Screens are made for 16:9. A window that is wider fits their height, a lower one their width, so
// that no dialog is cut off; tall ones are laid out differently.
float GetScalerMatch(glm::vec2 window) {
    // For example, 2400 x 1080 is 2.22, above 1.78, and gives 1; 1024 x 768 is 1.33 and gives 0,
    // as does exactly 16:9. Portrait windows get 0.5 before the ratio is looked at.
    constexpr float kMadeFor = 16.0f / 9;
    if (window.x < window.y) return 0.5f;
    return window.x / window.y > kMadeFor ? 1 : 0;
}

void GameRootUI::ApplySafeZoneScreenConfig() {
    const Screen& screen = GetEngine().stage.screen;
    const float match = GetScalerMatch(screen.size);
    float scale = 1;
    if (auto* scaler = Object().Get<CanvasScaler>()) {
        scaler->match = match;
        scale = scaler->ScaleFor(screen.size);
    }
    // Dividing by the scale turns pixels into canvas units, and the integer vector drops
    // fractions: 100 pixels at scale 1.5 with a multiplier of 1 become 66.
    const glm::ivec4 covered(safeRegions_->PixelInsets(screen) / scale *
                             UiCommonOf(gameConfig_->Data()).uiAutoSafeRegionMultiplier);
    SetScreenConfig({{.ScreenOrientations = {OrientationOf(screen.size)},
                      .Offset = {covered.x, covered.z, covered.w, covered.y},
                      .ScalerMatchWidthOrHeight = match}});
    std::vector<IUIScreenConfigComponent*> elements;
    Object().FindAll(elements);
    for (IUIScreenConfigComponent* element : elements) {
        element->ApplyScreenConfig(*CurrentScreenConfig());
    }
    RefreshDragThreshold();
}

// The screens are fitted to each size of the window. The first one comes before the services.
void GameRootUI::OnRectResized() {
    // A resize before injection is skipped without loss, since OnInjected applies the config
    // itself.
    if (safeRegions_) ApplySafeZoneScreenConfig();
}

void GameRootUI::RefreshDragThreshold() {
    auto* events = Object().FindFirst<EventSystem>();
    if (!events || !gameConfig_) return;
    const float before = events->dragThreshold;
    events->dragThreshold = static_cast<float>(
        GetPixelDragThreshold(UiCommonOf(gameConfig_->Data()), GetEngine().stage.screen.dpi));
    // This runs on every fitting, so only a real change is logged.
    if (events->dragThreshold == before) return;
    Logger::Info("PixelDragThreshold set to:", events->dragThreshold, "was", before);
}

}  // namespace grindle
