#include "engine/render/gl/glow_pass.h"

#include <glm/common.hpp>

#include "engine/render/gl/sprite_pass.h"

namespace grindle {
namespace {

// A triangle that is larger than any picture.
constexpr const char* kGlowVertex = R"(
out vec2 vUv;

void main() {
    vUv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
    gl_Position = vec4(vUv * 2.0 - 1.0, 0, 1);
}
)";

constexpr const char* kGlowFragment = R"(
uniform sampler2D picture;
uniform vec2 spread;
uniform float strength;
in vec2 vUv;
out vec4 result;

void main() {
#ifdef LAST
    result = vec4(texture(picture, vUv).rgb * strength, 0);
#else
    vec4 sum = texture(picture, vUv + spread) + texture(picture, vUv - spread) +
               texture(picture, vUv + vec2(spread.x, -spread.y)) +
               texture(picture, vUv + vec2(-spread.x, spread.y));
    // Light alone: what is see-through in the picture stays so.
    result = vec4(sum.rgb * 0.25, 0);
#endif
}
)";

}  // namespace

// The last step covers the whole picture, so it reads as little as it can.
GlowPass::GlowPass()
    : blur_("", kGlowVertex, kGlowFragment),
      add_("#define LAST\n", kGlowVertex, kGlowFragment),
      spread_(blur_.Uniform("spread")),
      strength_(add_.Uniform("strength")) {}

void GlowPass::Draw(GLuint frame, GLuint picture, glm::ivec2 size, const Glow& glow) {
    Resize(glm::max(size / 4, 1));
    glBindVertexArray(none_);
    glUseProgram(blur_);
    Blur(0, picture, glm::vec2(1) / glm::vec2(size));
    for (int pass = 0; pass < glow.passes; ++pass) {
        const float reach = glow.radius * (static_cast<float>(pass) + 0.5f);
        Blur((pass + 1) % 2, small_[pass % 2].texture, glm::vec2(reach) / glm::vec2(smallSize_));
    }
    glUseProgram(add_);
    glUniform1f(strength_, glow.intensity);
    glEnable(GL_BLEND);
    Cover(frame, size, small_[glow.passes % 2].texture);
    glDisable(GL_BLEND);
    glBindVertexArray(0);
}

void GlowPass::Resize(glm::ivec2 size) {
    if (size == smallSize_) return;
    smallSize_ = size;
    for (const Small& small : small_) {
        glBindTexture(GL_TEXTURE_2D, small.texture);
        SetTextureRules();
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, size.x, size.y, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     nullptr);
        glBindFramebuffer(GL_FRAMEBUFFER, small.frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, small.texture,
                               0);
    }
}

void GlowPass::Blur(int into, GLuint source, glm::vec2 spread) {
    glUniform2f(spread_, spread.x, spread.y);
    Cover(small_[into].frame, smallSize_, source);
}

void GlowPass::Cover(GLuint frame, glm::ivec2 size, GLuint source) {
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glViewport(0, 0, size.x, size.y);
    glBindTexture(GL_TEXTURE_2D, source);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

}  // namespace grindle
