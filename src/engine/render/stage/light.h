#pragma once

#include "engine/objects/fields.h"
#include "engine/render/colour.h"
#include "engine/render/stage/layers.h"

namespace grindle {

// A directional light is a sun and shines along its object's z: the first that a camera's layers
// share with it. Lamps are part of the art: their colour and strength can be set and change
// nothing.
class Light : public Component {
  public:
    enum class Kind { Directional, Lamp };

    Kind kind = Kind::Directional;
    Colour colour = Colour::Hex(0x85796A);
    float intensity = 1;
    uint32_t layers = kSceneLayers;  // of objects that it shines on

    void OnEnable() override;
    void OnDisable() override;

    static constexpr auto Fields() {
        return FieldsOf<&Light::kind, &Light::colour, &Light::intensity>();
    }
};

}  // namespace grindle
