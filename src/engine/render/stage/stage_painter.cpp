#include "engine/render/stage/stage_painter.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <span>
#include <tuple>
#include <utility>

#include "engine/objects/scene_object.h"
#include "engine/render/mesh/mesh_builder.h"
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

void StagePainter::WarmUp() {
    constexpr glm::ivec2 kSize(256);
    const glm::mat4 place(1);
    const View view(glm::translate(place, {0, 0, -5}), {}, kSize);
    MeshBuilder builder;
    builder.Bone("").Box({0, 0, 0}, {1, 1, 1});
    const std::shared_ptr<const Mesh> box = builder.Build();

    // Heroes have pictures of their own, and stand on the screen in matches.
    const Texture room(kSize.x, kSize.y);
    world_.Start(view, {}, 0);
    world_.Add(*box, {.shader = Shader::Character, .shape = Colour()}, std::span(&place, 1));
    renderer_.BeginTexture(room, {});
    renderer_.Draw(world_);
    renderer_.EndTexture();
    renderer_.Begin(kSize, {});
    renderer_.Draw(world_);

    const Texture icon(Image(2, 2));
    world_.Start(view, {}, 0);
    world_.Add(*box, {}, place);
    world_.MarkFloor({0, 0, 0});
    world_.marks.Disc({0, 0}, 1, {});
    overlay_.Clear();
    overlay_.Box({{0, 0}, {200, 200}}, 9, {});
    overlay_.Box({{0, 0}, {200, 200}}, 9, {.colour = {0, 0, 0, 0.5f}});
    for (const Texture* picture : {&icon, &room}) overlay_.Picture(*picture, {{0, 0}, {9, 9}});
    renderer_.Draw(world_);
    renderer_.Draw(overlay_);
    if (!renderer_.CanKeepPicture()) return;
    renderer_.BeginPart(kSize, {}, {{0, 0}, kSize});
    renderer_.Draw(world_);
    renderer_.Draw(overlay_);
    renderer_.EndPart();
}

void StagePainter::Draw(Stage& stage, float seconds) {
    DrawOrdered(stage, seconds);
    cameras_.assign(stage.Cameras().begin(), stage.Cameras().end());
    std::sort(cameras_.begin(), cameras_.end(), [](const Camera* a, const Camera* b) {
        return std::tuple(!a->target, a->order) < std::tuple(!b->target, b->order);
    });
    overlay_.Clear();
    stage.overlay.Dispatch(overlay_);
    const glm::ivec2 size = stage.screen.size;
    if (!window || *window == size) {
        small_ = nullptr;
    } else if (!small_ || glm::ivec2(small_->Width(), small_->Height()) != size) {
        small_ = std::make_unique<Texture>(size.x, size.y);
    }
    const bool mayKeep = !small_ && renderer_.CanKeepPicture() &&
                         std::ranges::count_if(cameras_, &Camera::DrawsOnScreen) == 1;
    if (!mayKeep) changes_.Forget();

    bool begun = false;
    std::optional<Rect> part;
    for (const Camera* camera : cameras_) {
        if (camera->target) {
            DrawInto(*camera->target, stage, *camera, seconds);
            continue;
        }
        if (!camera->DrawsOnScreen()) continue;
        Fill(stage, *camera, nullptr, seconds);
        if (mayKeep) part = FindPart(stage, *camera);
        if (part) {
            renderer_.BeginPart(size, camera->background, *part);
        } else if (!begun || !camera->keepsPicture) {
            Begin(size, camera->background);
        }
        begun = true;
        renderer_.Draw(world_);
    }
    if (!begun) Begin(size, {0, 0, 0, 1});

    seen_.Clear();
    if (part) seen_.PushClip(*part);
    seen_.AppendSeen(overlay_);
    renderer_.Draw(seen_);
    if (part) renderer_.EndPart();
    isKept_ = part.has_value();
    if (small_) Enlarge();
}

void StagePainter::Begin(glm::ivec2 screen, Colour background) {
    if (small_) return renderer_.BeginTexture(*small_, background);
    renderer_.Begin(screen, background);
}

void StagePainter::Enlarge() {
    renderer_.EndTexture();
    renderer_.Begin(*window, {0, 0, 0, 1});
    seen_.Clear();
    seen_.Picture(*small_, {{0, 0}, glm::vec2(*window)});
    renderer_.Draw(seen_);
}

// What has to be drawn over the last picture; none where a new one is cheaper.
std::optional<Rect> StagePainter::FindPart(const Stage& stage, const Camera& camera) {
    constexpr int kAlike = 10;     // pictures in a row, before it is worth keeping them
    constexpr float kMost = 0.5f;  // of the screen
    const bool isKept = std::exchange(isKept_, false);  // stays false where drawing fails
    const Rect screen{{0, 0}, glm::vec2(stage.screen.size)};
    const std::optional<Rect> changed = changes_.Find(camera.background, world_, overlay_);
    const Rect part = changed ? screen.Intersection(*changed) : screen;
    const float size = part.Empty() ? 0 : part.Width() * part.Height();
    alike_ = size < kMost * screen.Width() * screen.Height() ? alike_ + 1 : 0;
    if (alike_ < kAlike) return std::nullopt;
    if (!isKept) return screen;
    return part.Empty() ? Rect() : Rect{glm::floor(part.min), glm::ceil(part.max)};
}

// Whoever ordered pictures may order the next ones at once.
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
    changes_.Add(texture);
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
