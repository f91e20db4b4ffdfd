#include "gameui/root/game_root_ui.h"

#include "engine/ui/events/event_system.h"
#include "gameui/root/root_ui.h"
#include "gameui/root/ui_common.h"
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
    const UICommonConfig& common = UiCommonOf(*gameConfig_);
    const auto add = [&](const ScenoAsset* asset, const char* name) {
        if (auto* prototype = assets_->Load<SceneObject>(asset)) {
            Transitions().RegisterTransitionType(prototype, name);
        }
    };
    add(common.transitionLoading(), RootUI::TRANSITION_DEFAULT);
    add(common.transitionQuickLoad(), RootUI::TRANSITION_QUICK);
    ApplySafeZoneScreenConfig();
}

void GameRootUI::ApplySafeZoneScreenConfig() {
    constexpr float kWidest = 16.0f / 9;
    const Screen& screen = GetEngine().stage.screen;
    const glm::vec2 size(screen.size);
    const bool isWide = size.x / size.y > kWidest;
    const glm::ivec4 covered(safeRegions_->PixelInsets(screen) *
                             UiCommonOf(*gameConfig_).uiAutoSafeRegionMultiplier);
    SetScreenConfig({{.ScreenOrientations = {OrientationOf(screen.size)},
                      .Offset = {covered.x, covered.z, covered.w, covered.y},
                      .ScalerMatchWidthOrHeight = isWide ? 1 : 0.5f}});
    std::vector<IUIScreenConfigComponent*> elements;
    Object().FindAll(elements);
    for (IUIScreenConfigComponent* element : elements) {
        element->ApplyScreenConfig(*CurrentScreenConfig());
    }
}

// The window has another size. The first one comes before the services.
void GameRootUI::OnRectResized() {
    if (safeRegions_) ApplySafeZoneScreenConfig();
}

void GameRootUI::RefreshDragThreshold() {
    auto* events = Object().FindFirst<EventSystem>();
    if (!events || !gameConfig_) return;
    events->dragThreshold = static_cast<float>(
        GetPixelDragThreshold(UiCommonOf(*gameConfig_), GetEngine().stage.screen.dpi));
}

}  // namespace grindle
