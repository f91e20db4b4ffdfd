/*
 * Lays out and switches the parts of a touch control. Place comes first and ends in the look at
 * rest; ShowTouched and ShowAtRest then switch between the two looks, while MoveBase, MoveKnob and
 * Point place the parts under the thumb.
 */
#include "match/controls/touch_stick.h"

#include "config/gameplay/controls.h"
#include "engine/math/rotation.h"
#include "engine/render/palette.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

void MoveTo(SceneObject* part, glm::vec2 pixel) {
    if (part) part->transform.SetPosition({pixel, 0});
}

void PlaceArea(UiRect* area, const ButtonControlPositionTemplate& position) {
    if (!area) return;
    area->SetAnchors({position.visibleAnchorMinX, position.visibleAnchorMinY},
                     {position.visibleAnchorMaxX, position.visibleAnchorMaxY});
    area->SetAnchoredPosition({position.visibleX, position.visibleY});
}

}  // namespace

void TouchStick::Place(const ButtonControlPositionTemplate& position) {
    for (UiRect* area : {touchVisibleArea, alwaysVisibleArea}) {
        if (area && position.size > 0) {
            // This multiplies the present size, so Place is meant to run once for each stick: with
            // a size of 2, a width of 100 becomes 200, and a second call would make it 400.
            area->SetSizeDelta(area->GetPlacement().sizeDelta * position.size);
        }
        PlaceArea(area, position);
    }
    if (touchRadius) {
        // The radius is doubled to a diameter: 60 with an addition of 10 gives 130.
        touchRadius->Object().Get<UiRect>()->SetSizeDelta(
            glm::vec2(position.stickRadius * 2 + touchRadiusSizeAdd));
    }
    ShowAtRest(position);
}

void TouchStick::ShowAtRest(const ButtonControlPositionTemplate& position) {
    if (touchArea) touchArea->SetTouchable(true);
    for (SceneObject* part : {touchPressed, touchStick, touchStickRotation}) {
        SetActiveIfExists(part, false);
    }
    SetActiveIfExists(touchVisibleArea, position.visible);
    // MoveBase has carried this area to the thumb, so it must be put back.
    PlaceArea(alwaysVisibleArea, position);
}

void TouchStick::ShowTouched(const ButtonControlPositionTemplate& position, bool isStick) {
    if (touchArea) touchArea->SetTouchable(false);
    if (position.visible) SetActiveIfExists(touchVisibleArea, false);
    SetActiveIfExists(touchPressed, isStick);
    SetActiveIfExists(touchStick, isStick);
}

void TouchStick::MoveBase(glm::vec2 base, bool isTooFar) const {
    MoveTo(touchPressed, base);
    if (alwaysVisibleArea) MoveTo(&alwaysVisibleArea->Object(), base);
    if (touchRadius) {
        const Colour colour = isTooFar ? palette::kHurt : palette::kPaper;
        // Only the hue tells that the finger is too far; the ring keeps its own alpha.
        touchRadius->SetColour(colour.WithAlpha(touchRadius->Alpha()));
    }
}

void TouchStick::MoveKnob(glm::vec2 knob) const {
    MoveTo(touchStick, knob);
}

void TouchStick::Point(glm::vec2 base, glm::vec2 way) const {
    const bool isSeen = way != glm::vec2(0);
    SetActiveIfExists(touchStickRotation, isSeen);
    if (!touchStickRotation || !isSeen) return;
    // The arrow points up when unturned, so the turn is taken from there.
    touchStickRotation->transform.SetPose({base, 0}, FromTo({0, 1, 0}, {way, 0}));
}

}  // namespace grindle
