/*
 * Three components that work from their object's transform: one turns it with the game clock, one
 * draws a pie on the floor at its place, and one moves it to where a target appears on the screen.
 */
#include "engine/sample/sample_components.h"

#include <cmath>
#include <glm/trigonometric.hpp>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/palette.h"
#include "engine/render/stage/camera.h"

namespace grindle {

void Spin::OnUpdate() {
    // 60 degrees a second, so 7 seconds give 420 - 360 = 60. The remainder is taken as a double,
    // before a float would lose precision in long runs.
    const auto degrees = static_cast<float>(std::fmod(60 * GetEngine().time.game, 360));
    Object().transform.SetLocalRotation(FromEuler({0, degrees, 0}));
}

void AimCone::Draw(DrawList& list) {
    // Sets the space in which the pie is drawn, so it has to come first.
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
