#include "engine/render/stage/stage_painter.h"

#include <algorithm>
#include <tuple>

#include "engine/objects/scene_object.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/drawable.h"
#include "engine/render/stage/light.h"

namespace grindle {
namespace {

Lighting LightingOf(const Stage& stage, const Camera& camera) {
    const SceneLighting& scene = stage.lighting;
    const bool flat = scene.ambientMode == AmbientMode::Flat;
    Lighting lighting;
    lighting.sky = (flat ? scene.ambientLight : scene.ambientSky).Shaded(scene.ambientIntensity);
    lighting.ground =
        (flat ? scene.ambientLight : scene.ambientGround).Shaded(scene.ambientIntensity);
    lighting.grade = scene.grade;
    for (const Light* light : stage.Lights()) {
        if (light->kind != Light::Kind::Directional || !(light->layers & camera.layers)) continue;
        lighting.towardsSun = -light->Object().transform.Forward();
        lighting.sun = light->colour.Shaded(light->intensity);
        break;
    }
    return lighting;
}

}  // namespace

void StagePainter::Draw(Stage& stage, float seconds) {
    DrawOrdered(stage, seconds);
    cameras_.assign(stage.Cameras().begin(), stage.Cameras().end());
    std::sort(cameras_.begin(), cameras_.end(), [](const Camera* a, const Camera* b) {
        return std::tuple(!a->target, a->order) < std::tuple(!b->target, b->order);
    });
    bool begun = false;
    for (const Camera* camera : cameras_) {
        if (camera->target) {
            DrawInto(*camera->target, stage, *camera, seconds);
            continue;
        }
        if (!camera->DrawsOnScreen()) continue;
        Fill(stage, *camera, nullptr, seconds);
        if (!begun || !camera->keepsPicture) {
            renderer_.Begin(stage.screen.size, camera->background);
        }
        begun = true;
        renderer_.Draw(world_);
    }
    if (!begun) renderer_.Begin(stage.screen.size, {0, 0, 0, 1});

    overlay_.Clear();
    stage.overlay.Dispatch(overlay_);
    seen_.Clear();
    seen_.AppendSeen(overlay_);
    renderer_.Draw(seen_);
}

// Whoever ordered them may order the next ones at once.
void StagePainter::DrawOrdered(Stage& stage, float seconds) {
    stage.hasPainter = true;
    const std::vector<Stage::Picture> ordered = std::exchange(stage.ordered, {});
    for (const Stage::Picture& picture : ordered) {
        if (picture.camera) DrawInto(*picture.into, stage, *picture.camera.Get(), seconds);
        picture.done();
    }
}

void StagePainter::DrawInto(const Texture& texture, const Stage& stage, const Camera& camera,
                            float seconds) {
    Fill(stage, camera, &texture, seconds);
    renderer_.BeginTexture(texture, camera.background);
    renderer_.Draw(world_);
    renderer_.EndTexture(camera.glow);
}

// The list with what the camera sees.
void StagePainter::Fill(const Stage& stage, const Camera& camera, const Texture* into,
                        float seconds) {
    world_.Start(camera.GetView(into), LightingOf(stage, camera), seconds);
    for (Drawable* drawable : stage.Drawables()) {
        if (camera.layers >> drawable->Object().layer & 1) drawable->Draw(world_);
    }
    if (camera.replacement) world_.ReplaceShaders(*camera.replacement);
}

}  // namespace grindle
