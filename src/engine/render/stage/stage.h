#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "engine/render/stage/picture_quality.h"
#include "engine/render/stage/scene_lighting.h"
#include "engine/window/screen.h"
#include "foundation/core/live.h"
#include "foundation/signals/fast_signal.h"

namespace grindle {

class Camera;
class Drawable;
class Light;
class SpriteBatch;
class Texture;

// Everything of an engine that could be seen, and the screen to see it on. Without a window nothing
// is drawn from it, and all else is the same.
class Stage {
  public:
    Screen screen;
    SceneLighting lighting;
    PictureQuality quality;
    // What lies flat on the screen, over the cameras' pictures: every listener adds its part.
    FastSignal<SpriteBatch&> overlay;

    // Whether a painter has ever drawn from it.
    bool hasPainter = false;
    // Single pictures, which it draws first.
    struct Picture {
        Weak<Camera> camera;
        std::shared_ptr<Texture> into;
        std::function<void()> done;  // called in any case
    };
    std::vector<Picture> ordered;

    // The first enabled camera that draws on the screen, or null.
    Camera* MainCamera() const;

    // The drawables that are enabled, on active objects.
    std::span<Drawable* const> Drawables() const { return drawables_; }
    std::span<Camera* const> Cameras() const { return cameras_; }
    std::span<Light* const> Lights() const { return lights_; }

    // Drawables and cameras come and go by themselves.
    void Add(Drawable& drawable);
    void Remove(Drawable& drawable);
    void Add(Camera& camera) { cameras_.push_back(&camera); }
    void Remove(Camera& camera) { std::erase(cameras_, &camera); }
    void Add(Light& light) { lights_.push_back(&light); }
    void Remove(Light& light) { std::erase(lights_, &light); }

  private:
    std::vector<Drawable*> drawables_;
    std::vector<Camera*> cameras_;
    std::vector<Light*> lights_;
};

}  // namespace grindle
