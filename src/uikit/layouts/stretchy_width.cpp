/*
 * Turns the element's width into a share from 0 to 1 and hands it to the stretchable contents that
 * were gathered once on waking.
 */
#include "uikit/layouts/stretchy_width.h"

#include <algorithm>
#include <cmath>

namespace grindle {

void StretchyWidth::OnWake() {
    Object().FindAll(stretchyStuff_);
}

void StretchyWidth::OnStart() {
    UpdateWidth();
    if (disableAfterStart) SetEnabled(false);
}

void StretchyWidth::OnRectResized() {
    if (Running()) UpdateWidth();
}

void StretchyWidth::UpdateWidth() {
    constexpr float kUnseen = 0.05f;
    const float width = Object().Get<UiRect>()->Size().x;
    if (std::abs(drawnWidth_ - width) <= kUnseen) return;
    drawnWidth_ = width;
    if (startWidth < 0 || endWidth <= 0 || startWidth == endWidth) return;
    // With startWidth 200 and endWidth 600, a width of 300 gives 0.25; with the two swapped it
    // gives 0.75.
    const float part = std::clamp((width - startWidth) / (endWidth - startWidth), 0.0f, 1.0f);
    for (IStretchyContent* content : stretchyStuff_) content->SetStretchPercent(part);
}

}  // namespace grindle
