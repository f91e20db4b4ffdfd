#include "engine/render/stage/side_mark.h"

#include <cmath>
#include <glm/gtc/constants.hpp>

#include "engine/objects/scene_object.h"
#include "engine/render/palette.h"

namespace grindle {

void SideMark::Draw(DrawList& list) {
    constexpr float kRadius = 0.78f;
    const Colour side = foe ? palette::kFoe : palette::kFriend;
    list.MarkAboveFloor(Object().transform.Position());
    list.marks.Disc({0, 0}, kRadius,
                    {.colour = side.WithAlpha(0.18f), .border = side, .borderWidth = 0.09f});
    for (int i = 0; foe && i < 4; ++i) {
        const float angle = glm::half_pi<float>() * (static_cast<float>(i) + 0.5f);
        const glm::vec2 out(std::sin(angle), std::cos(angle));
        const glm::vec2 aside = glm::vec2(out.y, -out.x) * 0.16f;
        const glm::vec2 foot = out * (kRadius - 0.05f);
        list.marks.Quad({foot - aside, out * (kRadius + 0.24f), foot + aside, foot}, side);
    }
}

}  // namespace grindle
