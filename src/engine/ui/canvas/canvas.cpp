/*
 * Fits a UI to the screen and hands drawing and searching on to its picture. The engine's UI knows
 * a canvas only while it is enabled. Draw and Find both let the picture catch up with the tree
 * first, so either may come first after a change.
 */
#include "engine/ui/canvas/canvas.h"

#include <cmath>

#include "engine/frame/engine.h"

namespace grindle {

float CanvasScaler::ScaleFor(glm::vec2 screen) const {
    const glm::vec2 scale = screen / reference;
    // Twice the reference width at the same height gives 2 for match 0, 1 for match 1 and about
    // 1.41 for 0.5.
    return std::pow(scale.x, 1 - match) * std::pow(scale.y, match);
}

Rect Canvas::PixelRect() const {
    return {{0, 0}, glm::vec2(GetEngine().stage.screen.size)};
}

void Canvas::FitScreen() {
    const glm::vec2 screen = PixelRect().Size();
    const auto* scaler = Object().Get<CanvasScaler>();
    scale_ = scaler ? scaler->ScaleFor(screen) : 1;
    Object().transform.SetLocal({glm::vec3(screen * 0.5f, 0), {1, 0, 0, 0}, glm::vec3(scale_)});
    if (auto* rect = Object().Get<UiRect>()) {
        // In the canvas's own units: 2560 pixels at scale 2 are 1280.
        rect->Place({.anchoredPosition = screen * 0.5f, .sizeDelta = screen / scale_});
    }
}

void Canvas::OnEnable() {
    GetEngine().ui.Add(*this);
}

void Canvas::OnDisable() {
    GetEngine().ui.Remove(*this);
}

void Canvas::Draw(SpriteBatch& batch) {
    picture_.Collect(Object(), GetEngine().ui.Structure());
    picture_.Draw(batch);
}

Graphic* Canvas::Find(glm::vec2 pixel, bool byFinger) {
    constexpr float kFinger = 37;  // of a control's middle, seven millimetres of a phone in all
    picture_.Collect(Object(), GetEngine().ui.Structure());
    return picture_.Find(pixel, byFinger ? kFinger * scale_ : 0);
}

}  // namespace grindle
