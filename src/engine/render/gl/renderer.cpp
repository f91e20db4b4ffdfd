#include "engine/render/renderer.h"

#include <algorithm>
#include <glm/ext/matrix_clip_space.hpp>

#include "engine/render/gl/mesh_pass.h"
#include "engine/render/gl/sprite_pass.h"

namespace grindle {
namespace {

// What a camera needs to draw into a texture.
struct GpuTarget {
    GlFramebuffer frame;
    GlRenderbuffer depth;
};

}  // namespace

struct Renderer::Parts {
    MeshPass meshes;
    SpritePass sprites;
    GpuCopies<Texture, GpuTarget> targets;
    glm::ivec2 size{0};
    bool depthUsed = false;
    Counts counts;

    void Begin(glm::ivec2 pixels, Colour background) {
        size = pixels;
        counts = {};
        depthUsed = false;
        glViewport(0, 0, size.x, size.y);
        glDepthMask(GL_TRUE);
        glClearColor(background.r * background.a, background.g * background.a,
                     background.b * background.a, background.a);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
        sprites.DropTheDead();
        targets.DropTheDead();
    }

    GpuTarget MakeTarget(const Texture& texture) {
        GpuTarget target;
        glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                               sprites.TextureOf(texture), 0);
        glBindRenderbuffer(GL_RENDERBUFFER, target.depth);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, texture.Width(),
                              texture.Height());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER,
                                  target.depth);
        return target;
    }
};

Renderer::Renderer() : parts_(std::make_unique<Parts>()) {
    glEnable(GL_CULL_FACE);
    // All colours come multiplied with their opacity, so that light can be added the same way.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glPolygonOffset(-1, -1);
}

Renderer::~Renderer() = default;

void Renderer::Begin(glm::ivec2 screen, Colour background) {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    parts_->Begin(screen, background);
}

void Renderer::BeginTexture(const Texture& target, Colour background) {
    const GpuTarget& gpu = parts_->targets.Of(target, [&] { return parts_->MakeTarget(target); });
    glBindFramebuffer(GL_FRAMEBUFFER, gpu.frame);
    parts_->Begin({target.Width(), target.Height()}, background);
}

void Renderer::Draw(DrawList& world) {
    if (parts_->depthUsed) glClear(GL_DEPTH_BUFFER_BIT);
    parts_->depthUsed = true;
    parts_->meshes.Start(world);

    glEnable(GL_DEPTH_TEST);
    parts_->meshes.DrawSolid(parts_->counts);

    // From here on everything is see-through and hides nothing.
    glEnable(GL_BLEND);
    glDepthMask(GL_FALSE);
    const glm::mat4& toClip = world.GetView().ToClip();
    glDisable(GL_CULL_FACE);
    glEnable(GL_POLYGON_OFFSET_FILL);  // marks lie in the floor, and win
    parts_->sprites.Draw(world.marks, toClip, parts_->counts);
    glDisable(GL_POLYGON_OFFSET_FILL);
    glEnable(GL_CULL_FACE);
    parts_->meshes.DrawTransparent(parts_->counts);
    glDisable(GL_CULL_FACE);
    parts_->sprites.Draw(world.sprites, toClip, parts_->counts);
    glEnable(GL_CULL_FACE);

    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glDisable(GL_DEPTH_TEST);
}

void Renderer::Draw(const SpriteBatch& overlay) {
    glEnable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    const glm::vec2 size = parts_->size;
    parts_->sprites.Draw(overlay, glm::ortho(0.0f, size.x, 0.0f, size.y), parts_->counts);
    glEnable(GL_CULL_FACE);
    glDisable(GL_BLEND);
}

Image Renderer::Read() {
    Image image(parts_->size.x, parts_->size.y);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    // OpenGL begins with the bottom row.
    for (int y = 0; y < image.height / 2; ++y) {
        std::swap_ranges(&image.At(0, y), &image.At(0, y) + image.width,
                         &image.At(0, image.height - 1 - y));
    }
    return image;
}

Renderer::Counts Renderer::Drawn() const {
    return parts_->counts;
}

}  // namespace grindle
