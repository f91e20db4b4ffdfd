#pragma once

#include "engine/objects/fields.h"
#include "engine/render/colour.h"

namespace grindle {

// A directional light is the sun of its scene and shines along its object's z. Lamps are part of
// the art: their colour and strength can be set and change nothing.
class Light : public Component {
  public:
    enum class Kind { Directional, Lamp };

    Kind kind = Kind::Directional;
    Colour colour = Colour::Hex(0x85796A);
    float intensity = 1;

    void OnEnable() override;
    void OnDisable() override;

    static constexpr auto Fields() {
        return FieldsOf<&Light::kind, &Light::colour, &Light::intensity>();
    }
};

}  // namespace grindle
