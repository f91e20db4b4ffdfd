#include "engine/render/renderer.h"

#include <algorithm>
#include <glm/ext/matrix_clip_space.hpp>

#include "engine/render/gl/glow_pass.h"
#include "engine/render/gl/kept_picture.h"
#include "engine/render/gl/mesh_pass.h"
#include "engine/render/gl/sprite_pass.h"
#include "engine/window/window.h"

namespace grindle {
namespace {

// What a camera needs to draw into a texture. It draws with the samples that the window has, which
// are put together when the picture is done.
struct GpuTarget {
    GlFramebuffer frame;
    GlFramebuffer sampledFrame;
    GlRenderbuffer colour;
    GlRenderbuffer depth;
};

}  // namespace

struct Renderer::Parts {
    MeshPass meshes;
    SpritePass sprites;
    GlowPass glow;
    GpuCopies<Texture, GpuTarget> targets;
    KeptPicture kept;
    const bool canKeep = kept.IsPossible();
    const Texture* target = nullptr;  // that is being drawn into
    GLint samples = 0;
    bool drawsIntoMemory = false;     // instead of the window
    std::unique_ptr<Texture> memory;  // for a picture of the window's size
    glm::ivec2 size{0};
    bool depthUsed = false;
    Counts counts;

    void Begin(glm::ivec2 pixels, Colour background, const std::optional<Rect>& part = {}) {
        sprites.within = part;
        SetClip(part);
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
        GpuTarget made;
        glBindFramebuffer(GL_FRAMEBUFFER, made.frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                               sprites.TextureOf(texture), 0);
        glBindFramebuffer(GL_FRAMEBUFFER, made.sampledFrame);
        const auto attach = [&](GLenum place, GLenum format, GLuint buffer) {
            glBindRenderbuffer(GL_RENDERBUFFER, buffer);
            glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, texture.Width(),
                                             texture.Height());
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
        };
        attach(GL_COLOR_ATTACHMENT0, GL_RGBA8, made.colour);
        attach(GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24, made.depth);
        return made;
    }
};

Renderer::Renderer() : parts_(std::make_unique<Parts>()) {
    glEnable(GL_CULL_FACE);
    // All colours come multiplied with their opacity, so that light can be added the same way.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glPolygonOffset(-1, -1);
    glGetIntegerv(GL_SAMPLES, &parts_->samples);
    // Software OpenGL never puts the samples of a window together: edges would be read with stairs.
    parts_->drawsIntoMemory = parts_->samples > 0 && Window::DrawnByProcessor();
}

Renderer::~Renderer() = default;

void Renderer::Begin(glm::ivec2 screen, Colour background) {
    if (parts_->drawsIntoMemory) {
        std::unique_ptr<Texture>& memory = parts_->memory;
        if (!memory || glm::ivec2(memory->Width(), memory->Height()) != screen) {
            memory = std::make_unique<Texture>(screen.x, screen.y);
        }
        return BeginTexture(*memory, background);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    parts_->Begin(screen, background);
}

bool Renderer::CanKeepPicture() const {
    return parts_->canKeep;
}

void Renderer::BeginPart(glm::ivec2 screen, Colour background, const Rect& part) {
    parts_->kept.Bind(screen);
    parts_->Begin(screen, background, part);
}

void Renderer::EndPart() {
    SetClip(std::nullopt);
    parts_->kept.Show();
}

void Renderer::BeginTexture(const Texture& target, Colour background) {
    const GpuTarget& gpu = parts_->targets.Of(target, [&] { return parts_->MakeTarget(target); });
    glBindFramebuffer(GL_FRAMEBUFFER, gpu.sampledFrame);
    parts_->target = &target;
    parts_->Begin({target.Width(), target.Height()}, background);
}

void Renderer::EndTexture(const std::optional<Glow>& glow) {
    const Texture& target = *parts_->target;
    const GpuTarget& gpu = parts_->targets.Of(target, [&] { return parts_->MakeTarget(target); });
    const auto [width, height] = std::pair(target.Width(), target.Height());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, gpu.sampledFrame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, gpu.frame);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    if (glow) {
        const GLuint picture = parts_->sprites.TextureOf(target);
        parts_->glow.Draw(gpu.frame, picture, parts_->size, *glow);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, gpu.frame);  // to be read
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
    if (parts_->memory && parts_->target == parts_->memory.get()) EndTexture();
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
