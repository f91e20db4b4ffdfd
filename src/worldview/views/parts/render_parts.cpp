/*
 * Applies rendering settings once at the start: a replacement shader for one camera, and a colour
 * grade for the whole stage that is reset on destruction.
 */
#include "worldview/views/parts/render_parts.h"

#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"

namespace grindle {

void ReplacementShader::OnStart() {
    if (auto* camera = Object().Get<Camera>()) camera->replacement = EffectShader;
}

void ShaderGrader::OnStart() {
    const auto graded = [this](const Colour& colour) {
        return Lerp(ColourGrade::kNone, colour, std::clamp(intensity, 0.0f, 1.0f));
    };
    // Dark comes first here, the reverse of the fields' order.
    GetEngine().stage.lighting.grade = {graded(colorLo), graded(colorMid), graded(colorHi)};
}

void ShaderGrader::OnDestroy() {
    GetEngine().stage.lighting.grade = {};
}

}  // namespace grindle
