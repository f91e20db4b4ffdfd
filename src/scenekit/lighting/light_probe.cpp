/*
 * Evaluates the light of a probe for a surface normal, and lays out the points of a probe group.
 * Light sums the harmonics of each channel in LightOf and passes the result through LinearToGamma.
 * AutoLightProbe works apart from that: on waking it replaces the positions of the group on its
 * own object with its grid.
 */
#include "scenekit/lighting/light_probe.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vec4.hpp>

#include "engine/objects/scene_object.h"

namespace grindle {
namespace {

// The sRGB curve, straight near black and a power above: 0.5 gives about 0.735.
float LinearToGamma(float value) {
    const float v = std::clamp(value, 0.0f, 1.0f);
    return v <= 0.0031308f ? 12.92f * v : 1.055f * std::pow(v, 1 / 2.4f) - 0.055f;
}

// The normal must have unit length, as constant, linear and squared terms are added. For (0, 1, 0)
// the sum is half of l[0] - l[6] + l[1] - l[8].
float LightOf(const LightProbe::Channel& l, glm::vec3 n) {
    const float linear = glm::dot(glm::vec4(l[3], l[1], l[2], l[0] - l[6]), glm::vec4(n, 1));
    const float mixed = glm::dot(glm::vec4(l[4], l[5], 3 * l[6], l[7]),
                                 glm::vec4(n.x * n.y, n.y * n.z, n.z * n.z, n.x * n.z));
    return (linear + mixed + l[8] * (n.x * n.x - n.y * n.y)) * 0.5f;
}

}  // namespace

Colour LightProbe::Light(glm::vec3 normal) const {
    return {LinearToGamma(LightOf(channels[0], normal)),
            LinearToGamma(LightOf(channels[1], normal)),
            LinearToGamma(LightOf(channels[2], normal))};
}

std::vector<glm::vec3> AutoLightProbe::Grid() const {
    // A step of zero would keep the loops below from ending.
    const glm::vec3 step = glm::max(Frequency, glm::vec3(0.1f));
    const glm::vec3 min = Area.centre - Area.size * 0.5f;
    const glm::vec3 max = Area.centre + Area.size * 0.5f;
    std::vector<glm::vec3> points;
    // Both faces of the box count: the default one gives 6 * 1 * 6 = 36 points.
    for (float x = min.x; x <= max.x; x += step.x) {
        for (float y = min.y; y <= max.y; y += step.y) {
            for (float z = min.z; z <= max.z; z += step.z) points.emplace_back(x, y, z);
        }
    }
    return points;
}

void AutoLightProbe::OnWake() {
    if (auto* group = Object().Get<LightProbeGroup>()) group->positions = Grid();
}

}  // namespace grindle
