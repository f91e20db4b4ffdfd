#include "engine/render/stage/world_sprites.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/objects/scene_object.h"
#include "engine/render/palette.h"

namespace grindle {

void LineRenderer::Draw(DrawList& list) {
    const glm::vec3 along = to - from;
    const float length = glm::length(along);
    if (length == 0) return;
    const View& view = list.GetView();
    list.sprites.SetSpace(view.FacingAlong(from, along), view.PixelsPerUnit((from + to) * 0.5f));
    list.sprites.Line({0, 0}, {length, 0}, width, ink);
}

void WorldText::Draw(DrawList& list) {
    const glm::vec3 place = Object().transform.Position();
    const View& view = list.GetView();
    const float width = list.sprites.Atlas().TextFont().Width(text) * style.size;
    list.sprites.SetSpace(view.Facing(place), view.PixelsPerUnit(place));
    list.sprites.Text(text, {-width / 2, 0}, style);
}

void FloorShadow::Draw(DrawList& list) {
    const glm::vec3 place = Object().transform.Position();
    // The shadow falls away from the sun, as far as a body is high.
    constexpr float kAside = 0.4f;
    const glm::vec3 sun = list.GetLighting().towardsSun;
    const glm::vec3 aside = -sun * (kAside * radius / std::max(sun.y, 0.3f));
    list.MarkFloor({place.x + aside.x, floor, place.z + aside.z});
    list.marks.Disc({0, 0}, radius,
                    {.colour = palette::kInk.WithAlpha(strength), .blur = radius * 0.7f});
}

}  // namespace grindle
