#pragma once

#include <glm/vec2.hpp>
#include <memory>
#include <optional>

#include "engine/render/colour.h"
#include "engine/render/picture/image.h"
#include "engine/render/picture/texture.h"
#include "engine/render/view/draw_list.h"
#include "engine/render/view/glow.h"

namespace grindle {

// Draws with OpenGL ES 3, in the context of the one window. Everything else of the engine is plain
// data that works without it; a program without a window simply has no renderer.
//
//     renderer.Begin(screen.size, background);
//     renderer.Draw(world);       // for each camera, in their order
//     renderer.Draw(hud);
//     window.Present();
//
// It keeps copies of meshes and textures on the GPU for as long as the originals exist. Has to end
// before its window does.
class Renderer {
  public:
    Renderer();
    ~Renderer();

    // Starts a picture on the screen.
    void Begin(glm::ivec2 screen, Colour background);
    // Starts a picture that shows what the last one of this kind did, but for a part that is drawn
    // anew. The first of a size needs all of it.
    void BeginPart(glm::ivec2 screen, Colour background, const Rect& part);
    void EndPart();
    // Whether the picture can be kept for that: not where edges are smoothed.
    bool CanKeepPicture() const;
    // Starts a picture in a texture made to be drawn into. It can be shown once it has ended.
    void BeginTexture(const Texture& target, Colour background);
    void EndTexture(const std::optional<Glow>& glow = std::nullopt);

    // Draws what another camera sees over the same picture: it starts with an empty depth.
    void Draw(DrawList& world);
    // Flat things whose space is the target's pixels.
    void Draw(const SpriteBatch& overlay);

    // Reads the pixels of the current picture.
    Image Read();

    struct Counts {
        int drawCalls = 0;
        int triangles = 0;
    };
    // What was drawn for the current picture.
    Counts Drawn() const;

  private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};

}  // namespace grindle
