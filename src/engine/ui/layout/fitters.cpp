/*
 * Sizes an element by its content or by a ratio. ContentFitter sets one axis at a time when the
 * layout applies it; AspectFitter acts when it is enabled, set or resized.
 */
#include "engine/ui/layout/fitters.h"

#include "engine/ui/layout/layout_item.h"

namespace grindle {

void ContentFitter::Apply(int axis) {
    const Fit fit = axis == 0 ? width_ : height_;
    UiRect* rect = Object().Get<UiRect>();
    if (fit == Fit::Free || !rect) return;
    const LayoutWish wish = WishOf(Object(), axis);
    rect->SetSize(axis, fit == Fit::Min ? wish.min : wish.preferred);
}

void AspectFitter::Set(Mode mode, float ratio) {
    mode_ = mode;
    ratio_ = ratio;
    OnRectResized();
}

void AspectFitter::OnRectResized() {
    UiRect* rect = Object().Get<UiRect>();
    if (!rect || !Running() || ratio_ <= 0) return;
    if (mode_ == Mode::WidthLeads) return rect->SetSize(1, rect->Size().x / ratio_);
    if (mode_ == Mode::HeightLeads) return rect->SetSize(0, rect->Size().y * ratio_);

    const UiRect* parent = rect->Parent();
    if (!parent) return;
    // The element is stretched over its parent, and so hears of every change there.
    const glm::vec2 room = parent->Size();
    // In a room of 200 by 100 with a ratio of 1, full width would need a height of 200: Inside
    // takes 100 by 100, Around 200 by 200.
    const bool fullWidth = (room.x / ratio_ <= room.y) == (mode_ == Mode::Inside);
    const glm::vec2 size =
        fullWidth ? glm::vec2(room.x, room.x / ratio_) : glm::vec2(room.y * ratio_, room.y);
    Placement placement = rect->GetPlacement();
    placement.anchorMin = {0, 0};
    placement.anchorMax = {1, 1};
    placement.anchoredPosition = {0, 0};
    // With the anchors at the parent's corners, this is the difference to the parent's size.
    placement.sizeDelta = size - room;
    rect->Place(placement);
}

}  // namespace grindle
