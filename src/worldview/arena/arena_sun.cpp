#include "worldview/arena/arena_sun.h"

#include <glm/vec3.hpp>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/light.h"

namespace grindle {
namespace {

constexpr glm::vec3 kTowardsSun{-0.62f, 0.74f, -0.16f};

}  // namespace

void AddArenaSun(SceneObject& parent) {
    SceneObject& sun = parent.GetEngine()->Create("sun", &parent);
    sun.transform.SetRotation(LookRotation(-kTowardsSun));
    sun.Add<Light>().colour = Colour::Hex(0x9C8A6E);
}

glm::vec2 ShadowOf(float height) {
    return -glm::vec2(kTowardsSun.x, kTowardsSun.z) * height / kTowardsSun.y;
}

}  // namespace grindle
