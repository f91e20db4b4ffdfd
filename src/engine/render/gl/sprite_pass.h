#pragma once

#include <optional>
#include <vector>

#include "engine/render/gl/gl_name.h"
#include "engine/render/gl/gpu_copies.h"
#include "engine/render/gl/program.h"
#include "engine/render/renderer.h"

namespace grindle {

// Rules for the texture that is bound: blended between its pixels, clamped at its edges.
void SetTextureRules();
// The clip rectangle: nothing is drawn outside of it from now on.
void SetClip(const std::optional<Rect>& clip);

// Draws batches of sprites, and keeps the textures that they use.
class SpritePass {
  public:
    SpritePass();

    void Draw(const SpriteBatch& batch, const glm::mat4& toClip, Renderer::Counts& counts);
    // Makes the texture where there is none yet.
    GLuint TextureOf(const Texture& texture);
    void DropTheDead() { textures_.DropTheDead(); }

    std::optional<Rect> within;  // nothing is drawn outside

  private:
    struct Program {
        explicit Program(const char* define);
        GlProgram program;
        GLint toClip;
        GLint uv;
        GLint drawn;
    };
    struct GpuTexture {
        GlTexture name;
        int version = -1;
    };

    void GrowIndices(size_t quads);
    void ReadAtlas(const SpriteAtlas& atlas);

    Program shapes_{"ATLAS"};
    Program plain_{"PLAIN"};
    Program pictures_{"PICTURE"};
    GlVertexArray array_;
    GlBuffer vertices_;
    GlBuffer indices_;
    size_t indexedQuads_ = 0;
    GlTexture atlas_;
    int atlasVersion_ = -1;
    GpuCopies<Texture, GpuTexture> textures_;
};

}  // namespace grindle
