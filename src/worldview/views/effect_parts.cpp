/*
 * Draws a disc from its age, which starts at 0 when it is enabled and grows with each update.
 */
#include "worldview/views/effect_parts.h"

#include <cmath>

#include "engine/frame/engine.h"

namespace grindle {

void FlatRing::OnEnable() {
    Drawable::OnEnable();
    age_ = 0;
}

void FlatRing::OnUpdate() {
    age_ += GetEngine().time.delta;
    if (looping && seconds > 0) age_ = std::fmod(age_, seconds);
}

void FlatRing::Draw(DrawList& list) {
    const float part = seconds > 0 ? age_ / seconds : 0;
    // With seconds at 0, part stays 0 and the disc keeps its radius and full opacity.
    if (part >= 1) return;
    // Halfway through, part is 0.5: opacity is still 0.75, while gone has already reached 0.75 of
    // the growth.
    const float opacity = 1 - part * part;
    const float gone = 1 - (1 - part) * (1 - part);
    Ink faded = ink;
    faded.colour.a *= opacity;
    faded.border.a *= opacity;
    const glm::vec3 place = Object().transform.Position();
    const float size = std::lerp(radius, endRadius, gone) * Object().transform.Scale().x;
    if (onFloor) {
        list.MarkAboveFloor(place);
        list.marks.Disc({0, 0}, size, faded);
    } else {
        const View& view = list.GetView();
        list.sprites.SetSpace(view.Facing(place), view.PixelsPerUnit(place));
        list.sprites.Disc({0, 0}, size, faded);
    }
}

}  // namespace grindle
