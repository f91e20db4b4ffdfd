#include "engine/sample/sample_components.h"

#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/trigonometric.hpp>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/palette.h"
#include "engine/render/stage/camera.h"

namespace grindle {

void Spin::OnUpdate() {
    const auto degrees = static_cast<float>(std::fmod(60 * GetEngine().time.game, 360));
    Object().transform.SetLocalRotation(FromEuler({0, degrees, 0}));
}

void SideMark::Draw(DrawList& list) {
    constexpr float kRadius = 0.78f;
    const Colour side = foe ? palette::kFoe : palette::kFriend;
    list.MarkFloor(Object().transform.Position());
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

void AimCone::Draw(DrawList& list) {
    list.MarkFloor(Object().transform.Position());
    list.marks.Pie({0, 0}, 3.2f, glm::radians(15.0f), glm::radians(50.0f),
                   {.colour = palette::kPaper.WithAlpha(0.25f),
                    .border = palette::kPaper.WithAlpha(0.8f),
                    .borderWidth = 0.07f});
}

void Follow::OnLateUpdate() {
    const glm::vec3 place = target->transform.Position() + glm::vec3(0, height, 0);
    const glm::vec3 pixel = GetEngine().stage.MainCamera()->GetView().ToScreen(place);
    Object().transform.SetPosition({glm::vec2(pixel), 0});
}

}  // namespace grindle
