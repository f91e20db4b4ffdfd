/*
 * Maps a pointer's place on a track to a number, and the number back to anchors between 0 and 1.
 * Press and drag both end in SetValue, which stores and shows the value before `changed` is
 * dispatched, so listeners meet a slider that is up to date.
 */
#include "engine/ui/controls/slider.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/scene_object.h"

namespace grindle {

void Slider::OnCreate() {
    Selectable::OnCreate();
    Show();
}

void Slider::SetRange(float min, float max) {
    min_ = min;
    max_ = max;
    // SetValue returns early when the value still fits, yet its share of the track has changed: 5
    // is half of 0 to 10 but a quarter of 0 to 20. Hence the Show that follows.
    SetValue(value_);
    Show();
}

void Slider::SetValue(float value) {
    // std::clamp needs ordered bounds; with a maximum below the minimum everything becomes the
    // minimum.
    value = std::clamp(whole_ ? std::round(value) : value, min_, std::max(min_, max_));
    if (value == value_) return;
    value_ = value;
    Show();
    changed.Dispatch(value_);
}

void Slider::Show() {
    const float part = max_ > min_ ? std::clamp((value_ - min_) / (max_ - min_), 0.0f, 1.0f) : 0;
    if (fill) {
        Placement placement = fill->GetPlacement();
        placement.anchorMin.x = 0;
        placement.anchorMax.x = part;
        fill->Place(placement);
    }
    if (handle) {
        Placement placement = handle->GetPlacement();
        placement.anchorMin.x = placement.anchorMax.x = part;
        handle->Place(placement);
    }
}

void Slider::OnPress(const PointerEvent& event) {
    Selectable::OnPress(event);
    OnDrag(event);
}

void Slider::OnDrag(const PointerEvent& event) {
    const UiRect* moving = handle ? handle : fill;
    const UiRect* track = moving ? moving->Parent() : nullptr;
    if (!Works() || !track) return;
    const glm::vec3 inside = track->Object().transform.PointToLocal({event.position, 0});
    const Rect area = track->Area();
    if (area.Width() > 0) {
        SetValue(min_ + (max_ - min_) * (inside.x - area.min.x) / area.Width());
    }
}

}  // namespace grindle
