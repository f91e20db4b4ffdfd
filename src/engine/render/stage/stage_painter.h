#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/render/renderer.h"
#include "engine/render/stage/screen_changes.h"
#include "engine/render/stage/stage.h"

namespace grindle {

// Puts the stage on the screen. A program with a window has one and lets it draw in every frame.
class StagePainter {
  public:
    explicit StagePainter(const Font& font) : atlas_(font) {}

    // Draws a bit of everything that menus are made of. Drivers make their programs when something
    // is first drawn, and would halt for that in the middle of the first things to be seen.
    void WarmUp();
    // First the single pictures that were ordered and the cameras that draw into textures, then
    // those of the screen, then what lies flat on it. The seconds move what moves by itself on
    // surfaces.
    void Draw(Stage& stage, float seconds);
    // The single pictures alone, for frames that nobody sees.
    void DrawOrdered(Stage& stage, float seconds);

    Renderer& GetRenderer() { return renderer_; }

    // The window's size. Where it has more pixels than the stage's screen, pictures are enlarged.
    std::optional<glm::ivec2> window;

  private:
    std::optional<Rect> FindPart(const Stage& stage, const Camera& camera);
    void Begin(glm::ivec2 screen, Colour background);
    void Enlarge();
    void DrawInto(const Texture& texture, const Stage& stage, const Camera& camera, float seconds);
    void Fill(const Stage& stage, const Camera& camera, const Texture* into, float seconds);

    std::vector<const Camera*> cameras_;
    Renderer renderer_;
    SpriteAtlas atlas_;
    DrawList world_{atlas_};
    SpriteBatch overlay_{atlas_};
    SpriteBatch seen_{atlas_};  // of the overlay
    ScreenChanges changes_;
    std::unique_ptr<Texture> small_;  // the picture before it is enlarged
    int alike_ = 0;                   // pictures in a row that hardly differed
    bool isKept_ = false;             // whether the last picture was kept
};

}  // namespace grindle
