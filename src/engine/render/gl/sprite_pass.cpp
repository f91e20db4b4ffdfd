#include "engine/render/gl/sprite_pass.h"

#include <cstddef>
#include <string>

namespace grindle {
namespace {

constexpr const char* kSpriteVertex = R"(
uniform mat4 toClip;
uniform vec4 uvScale;  // and offset
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 fill;
layout(location = 3) in vec4 border;
layout(location = 4) in vec3 field;
out vec2 vUv;
flat out vec4 vFill;
#ifdef ATLAS
flat out vec4 vBorder;
#endif
flat out vec3 vField;

void main() {
    gl_Position = toClip * vec4(position, 1);
    vUv = uv * uvScale.xy + uvScale.zw;
    vFill = fill;
#ifdef ATLAS
    vBorder = border;
#endif
    vField = field;
}
)";

constexpr const char* kSpriteFragment = R"(
uniform sampler2D picture;
#ifndef ATLAS
uniform bool drawn;  // its colours are multiplied with their opacity already
#endif
in vec2 vUv;
flat in vec4 vFill;
#ifdef ATLAS
flat in vec4 vBorder;
#endif
flat in vec3 vField;
out vec4 result;

void main() {
#ifdef PLAIN
    result = vFill;
#elif defined(ATLAS)
    vec2 inside = clamp((texture(picture, vUv).r - vField.yz) * vField.x + 0.5, 0.0, 1.0);
    result = mix(vBorder, vFill, inside.y) * inside.x;
#else
    vec4 colour = texture(picture, vUv);
    colour.rgb = mix(colour.rgb, vec3(dot(colour.rgb, vec3(0.3, 0.59, 0.11))), vField.x);
    result = vec4(drawn ? colour.rgb : colour.rgb * colour.a, colour.a) * vFill;
#endif
}
)";

}  // namespace

void SetClip(const std::optional<Rect>& clip) {
    if (!clip) return glDisable(GL_SCISSOR_TEST);
    glEnable(GL_SCISSOR_TEST);
    const auto x = static_cast<GLint>(std::lround(clip->min.x));
    const auto y = static_cast<GLint>(std::lround(clip->min.y));
    glScissor(x, y, static_cast<GLsizei>(std::lround(clip->max.x)) - x,
              static_cast<GLsizei>(std::lround(clip->max.y)) - y);
}

void SetTextureRules() {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

SpritePass::Program::Program(const char* define)
    : program(std::string("#define ") + define + "\n", kSpriteVertex, kSpriteFragment),
      toClip(program.Uniform("toClip")),
      uv(program.Uniform("uvScale")),
      drawn(program.Uniform("drawn")) {}

SpritePass::SpritePass() {
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    const auto set = [](GLuint index, GLint count, GLenum type, size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, count, type, type == GL_UNSIGNED_BYTE, sizeof(SpriteVertex),
                              reinterpret_cast<void*>(offset));
    };
    set(0, 3, GL_FLOAT, offsetof(SpriteVertex, position));
    set(1, 2, GL_FLOAT, offsetof(SpriteVertex, uv));
    set(2, 4, GL_UNSIGNED_BYTE, offsetof(SpriteVertex, fill));
    set(3, 4, GL_UNSIGNED_BYTE, offsetof(SpriteVertex, border));
    set(4, 3, GL_FLOAT, offsetof(SpriteVertex, sharpness));
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    glBindVertexArray(0);
}

void SpritePass::GrowIndices(size_t quads) {
    if (quads <= indexedQuads_) return;
    indexedQuads_ = std::max(quads, 2 * indexedQuads_);
    std::vector<uint32_t> indices;
    indices.reserve(indexedQuads_ * 6);
    for (uint32_t quad = 0; quad < indexedQuads_; ++quad) {
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(quad * 4 + corner);
    }
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(uint32_t), indices.data(),
                 GL_STATIC_DRAW);
}

void SpritePass::ReadAtlas(const SpriteAtlas& atlas) {
    glBindTexture(GL_TEXTURE_2D, atlas_);
    if (atlas.Version() == atlasVersion_) return;
    atlasVersion_ = atlas.Version();
    SetTextureRules();
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, SpriteAtlas::kWidth, atlas.Height(), 0, GL_RED,
                 GL_UNSIGNED_BYTE, atlas.Pixels().data());
}

namespace {

void Upload(GLint level, int width, int height, const Colour32* pixels) {
    glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 pixels);
}

// The smaller levels are made here, as software OpenGL would compile programs for the first.
void AddSmallerLevels(const Image& picture) {
    Image level = Halved(picture);
    GLint number = 1;
    for (;; level = Halved(level)) {
        Upload(number++, level.width, level.height, level.pixels.data());
        if (level.width == 1 && level.height == 1) break;
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
}

}  // namespace

GLuint SpritePass::TextureOf(const Texture& texture) {
    GpuTexture& gpu = textures_.Of(texture, [] { return GpuTexture(); });
    if (gpu.version != texture.Version()) {
        gpu.version = texture.Version();
        glBindTexture(GL_TEXTURE_2D, gpu.name);
        SetTextureRules();
        Upload(0, texture.Width(), texture.Height(),
               texture.DrawnInto() ? nullptr : texture.Pixels().pixels.data());
        // Icons are drawn in all sizes. What changes all the time is a film, in its own size.
        if (!texture.DrawnInto() && texture.Version() == 0) AddSmallerLevels(texture.Pixels());
    }
    return gpu.name;
}

void SpritePass::Draw(const SpriteBatch& batch, const glm::mat4& toClip, Renderer::Counts& counts) {
    if (batch.Runs().empty()) return;
    glBindVertexArray(array_);
    GrowIndices(batch.Vertices().size() / 4);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    glBufferData(GL_ARRAY_BUFFER, batch.Vertices().size() * sizeof(SpriteVertex),
                 batch.Vertices().data(), GL_STREAM_DRAW);

    for (const SpriteBatch::Run& run : batch.Runs()) {
        const bool isShape = run.paint == SpriteBatch::Paint::Shape;
        const Program& program = run.texture ? pictures_ : isShape ? shapes_ : plain_;
        glUseProgram(program.program);
        glUniformMatrix4fv(program.toClip, 1, GL_FALSE, &toClip[0].x);
        if (run.texture) {
            glBindTexture(GL_TEXTURE_2D, TextureOf(*run.texture));
            // Pictures that a camera drew begin with their bottom row, those from files with the
            // top one.
            const bool drawn = run.texture->DrawnInto();
            glUniform4f(program.uv, 1, drawn ? -1 : 1, 0, drawn ? 1 : 0);
            glUniform1i(program.drawn, drawn);
        } else if (isShape) {
            ReadAtlas(batch.Atlas());
            glUniform4f(program.uv, 1.0f / SpriteAtlas::kWidth, 1.0f / batch.Atlas().Height(), 0,
                        0);
        }
        SetClip(run.clip ? run.clip : within);
        const bool hides = run.paint == SpriteBatch::Paint::Solid;
        if (hides) glDisable(GL_BLEND);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(run.quads * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<void*>(run.firstQuad * 6 * sizeof(uint32_t)));
        if (hides) glEnable(GL_BLEND);
        ++counts.drawCalls;
        counts.triangles += static_cast<int>(run.quads) * 2;
    }
    SetClip(within);
    glBindVertexArray(0);
}

}  // namespace grindle
