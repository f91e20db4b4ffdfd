#pragma once

#include <array>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/objects/component.h"
#include "engine/objects/fields.h"
#include "engine/render/colour.h"

namespace grindle {

// The light that comes to a point from all sides, as nine coefficients of spherical harmonics for
// each of red, green and blue.
struct LightProbe {
    using Channel = std::array<float, 9>;
    std::array<Channel, 3> channels{};

    // The light on a surface that faces that way.
    Colour Light(glm::vec3 normal) const;
};

// Where the light of a scene is measured, in the space of its object.
class LightProbeGroup : public Component {
  public:
    std::vector<glm::vec3> positions;

    static constexpr auto Fields() { return FieldsOf<&LightProbeGroup::positions>(); }
};

// Spreads the points of a group evenly over a box.
class AutoLightProbe : public Component {
  public:
    struct Box {
        glm::vec3 centre{0, 1, 0};
        glm::vec3 size{10, 0, 10};

        static constexpr auto Fields() { return FieldsOf<&Box::centre, &Box::size>(); }
    };
    Box Area;
    glm::vec3 Frequency{2, 2, 2};  // how far they are apart

    std::vector<glm::vec3> Grid() const;
    void OnWake() override;

    static constexpr auto Fields() {
        return FieldsOf<&AutoLightProbe::Area, &AutoLightProbe::Frequency>();
    }
};

}  // namespace grindle
