#pragma once

#include <vector>

#include "engine/render/renderer.h"
#include "engine/render/stage/stage.h"

namespace grindle {

// Puts the stage on the screen. A program with a window has one and lets it draw in every frame.
class StagePainter {
  public:
    explicit StagePainter(const Font& font) : atlas_(font) {}

    // First the cameras that draw into textures, then those of the screen, then what lies flat on
    // it. The seconds move what moves by itself on surfaces.
    void Draw(Stage& stage, float seconds);

    Renderer& GetRenderer() { return renderer_; }

  private:
    void Fill(const Stage& stage, const Camera& camera, const Lighting& lighting, float seconds);

    std::vector<const Camera*> cameras_;
    Renderer renderer_;
    SpriteAtlas atlas_;
    DrawList world_{atlas_};
    SpriteBatch overlay_{atlas_};
};

}  // namespace grindle
