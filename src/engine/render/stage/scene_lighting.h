#pragma once

#include <memory>
#include <vector>

#include "engine/render/colour.h"
#include "engine/render/material/material.h"
#include "engine/render/picture/texture.h"
#include "engine/render/view/lighting.h"

namespace grindle {

enum class AmbientMode { Skybox = 0, Gradient = 1, Flat = 3 };
enum class LightmapsMode { Plain, Directional };
enum class ReflectionMode { Skybox, Custom };

// The light of a scene that comes from no lamp. The ambient colours are seen. Lightmaps, probes and
// reflections travel with scenery that was made with them; flat colours need none, so drawing
// leaves them out.
struct SceneLighting {
    AmbientMode ambientMode = AmbientMode::Gradient;
    Colour ambientLight = Colour::Hex(0x7D84A0);  // from everywhere, when flat
    Colour ambientSky = Colour::Hex(0x7D84A0);
    Colour ambientEquator = Colour::Hex(0x747590);
    Colour ambientGround = Colour::Hex(0x6C6580);
    float ambientIntensity = 1;
    ColourGrade grade;

    std::vector<std::shared_ptr<Texture>> lightmaps;  // renderers count through them
    LightmapsMode lightmapsMode = LightmapsMode::Plain;
    std::shared_ptr<void> lightProbes;

    std::shared_ptr<Material> skybox;
    ReflectionMode reflectionMode = ReflectionMode::Skybox;
    std::shared_ptr<Texture> customReflection;
    int reflectionResolution = 128;
    float reflectionIntensity = 1;
    int reflectionBounces = 1;
};

}  // namespace grindle
