#pragma once

#include "engine/objects/fields.h"
#include "engine/render/material/shader.h"
#include "engine/render/view/lighting.h"

namespace grindle {

// Lets the camera on its object see everything in another way.
class ReplacementShader : public Component {
  public:
    Shader EffectShader = Shader::Prop;

    void OnStart() override;

    static constexpr auto Fields() { return FieldsOf<&ReplacementShader::EffectShader>(); }
};

// Gives all surfaces of a level its mood: the bright, the middling and the dark ones. Grey leaves
// them alone.
class ShaderGrader : public Component {
  public:
    Colour colorHi = ColourGrade::kNone;
    Colour colorMid = ColourGrade::kNone;
    Colour colorLo = ColourGrade::kNone;
    float intensity = 1;

    void OnStart() override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        using S = ShaderGrader;
        return FieldsOf<&S::colorHi, &S::colorMid, &S::colorLo, &S::intensity>();
    }
};

}  // namespace grindle
