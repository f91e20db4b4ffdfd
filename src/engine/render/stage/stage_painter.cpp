#include "engine/render/stage/stage_painter.h"

#include <algorithm>
#include <tuple>

#include "engine/objects/scene_object.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/drawable.h"
#include "engine/render/stage/light.h"

namespace grindle {
namespace {

Lighting LightingOf(const Stage& stage) {
    const SceneLighting& scene = stage.lighting;
    const bool flat = scene.ambientMode == AmbientMode::Flat;
    Lighting lighting;
    lighting.sky = (flat ? scene.ambientLight : scene.ambientSky).Shaded(scene.ambientIntensity);
    lighting.ground =
        (flat ? scene.ambientLight : scene.ambientGround).Shaded(scene.ambientIntensity);
    lighting.grade = scene.grade;
    for (const Light* light : stage.Lights()) {
        if (light->kind != Light::Kind::Directional) continue;
        lighting.towardsSun = -light->Object().transform.Forward();
        lighting.sun = light->colour.Shaded(light->intensity);
        break;
    }
    return lighting;
}

}  // namespace

void StagePainter::Draw(Stage& stage, float seconds) {
    const Lighting lighting = LightingOf(stage);
    cameras_.assign(stage.Cameras().begin(), stage.Cameras().end());
    std::sort(cameras_.begin(), cameras_.end(), [](const Camera* a, const Camera* b) {
        return std::tuple(!a->target, a->order) < std::tuple(!b->target, b->order);
    });
    bool begun = false;
    for (const Camera* camera : cameras_) {
        Fill(stage, *camera, lighting, seconds);
        if (camera->target) {
            renderer_.BeginTexture(*camera->target, camera->background);
        } else if (!begun || !camera->keepsPicture) {
            renderer_.Begin(stage.screen.size, camera->background);
        }
        begun |= !camera->target;
        renderer_.Draw(world_);
    }
    if (!begun) renderer_.Begin(stage.screen.size, {0, 0, 0, 1});

    overlay_.Clear();
    stage.overlay.Dispatch(overlay_);
    renderer_.Draw(overlay_);
}

// The list with what the camera sees.
void StagePainter::Fill(const Stage& stage, const Camera& camera, const Lighting& lighting,
                        float seconds) {
    world_.Start(camera.GetView(), lighting, seconds);
    for (Drawable* drawable : stage.Drawables()) {
        if (camera.layers >> drawable->Object().layer & 1) drawable->Draw(world_);
    }
    if (camera.replacement) world_.ReplaceShaders(*camera.replacement);
}

}  // namespace grindle
