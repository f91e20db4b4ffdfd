#pragma once

#include <glm/vec2.hpp>

#include "engine/objects/fields.h"
#include "engine/ui/graphics/ui_image.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

struct ButtonControlPositionTemplate;

// How a touch control looks: at rest where the thumb should go, and under a thumb as a stick. Every
// part may be missing. Points are pixels of the screen, which are the world of its canvas.
struct TouchStick {
    UiImage* touchRadius = nullptr;             // the ring that the knob stays in
    float touchRadiusSizeAdd = 0;               // what is added to the ring's diameter
    SceneObject* touchPressed = nullptr;        // seen at the base
    SceneObject* touchStick = nullptr;          // the knob
    SceneObject* touchStickRotation = nullptr;  // at the base, its upper end towards the knob
    Graphic* touchArea = nullptr;               // catches the fingers
    UiRect* touchVisibleArea = nullptr;         // seen at rest
    UiRect* alwaysVisibleArea = nullptr;        // at rest as well, and at the base

    void Place(const ButtonControlPositionTemplate& position);
    void ShowAtRest(const ButtonControlPositionTemplate& position);
    void ShowTouched(const ButtonControlPositionTemplate& position, bool isStick);
    void MoveBase(glm::vec2 base, bool isTooFar) const;
    void MoveKnob(glm::vec2 knob) const;
    // Points the arrow along the way; without one there is no arrow.
    void Point(glm::vec2 base, glm::vec2 way) const;

    static constexpr auto Fields() {
        using T = TouchStick;
        return FieldsOf<&T::touchRadius, &T::touchRadiusSizeAdd, &T::touchPressed, &T::touchStick,
                        &T::touchStickRotation, &T::touchArea, &T::touchVisibleArea,
                        &T::alwaysVisibleArea>();
    }
};

}  // namespace grindle
