/*
 * Draws an element somewhere between its collapsed and its expanded layout. The percentage is kept
 * as it was given and clamped only for drawing; position, alpha and scale are each mixed on their
 * own, if switched on and present in both layouts.
 */
#include "uikit/layouts/stretchy_content.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

void StretchyContent::SetStretchPercent(float percent) {
    if (std::exchange(stretchPercent_, percent) != percent && Running()) Draw();
}

void StretchyContent::Draw() const {
    const float part = std::clamp(stretchPercent_, 0.0f, 1.0f);
    if (usePosition && collapsed.savedPosition && expanded.savedPosition) {
        Object().Get<UiRect>()->SetAnchoredPosition(
            glm::mix(collapsed.anchoredPosition, expanded.anchoredPosition, part));
    }
    if (useAlpha && collapsed.alpha >= 0 && expanded.alpha >= 0) {
        // Stays 0 up to the middle and then runs to 1: a part of 0.75 gives 0.5.
        const float late = std::max(part * 2 - 1, 0.0f);
        const float alpha = std::clamp(glm::mix(collapsed.alpha, expanded.alpha, late), 0.0f, 1.0f);
        // With both on the object only the graphic fades, and the group keeps its alpha.
        if (auto* graphic = Object().Get<Graphic>()) {
            graphic->SetAlpha(alpha);
        } else if (auto* group = Object().Get<CanvasGroup>()) {
            group->alpha = alpha;
        }
    }
    if (useScale && collapsed.scale >= 0 && expanded.scale >= 0) {
        Object().transform.SetLocalScale(
            glm::vec3(glm::mix(collapsed.scale, expanded.scale, part)));
    }
}

}  // namespace grindle
