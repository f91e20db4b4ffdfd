#pragma once

#include <glm/vec2.hpp>

#include "engine/render/gl/gl_name.h"
#include "engine/render/gl/program.h"
#include "engine/render/view/glow.h"

namespace grindle {

// Lets the bright parts of a picture spill over: blurs a copy of a quarter of its size, and adds
// that to it.
class GlowPass {
  public:
    GlowPass();

    // Adds the glow to a picture; `frame` is the framebuffer that has that as its texture.
    void Draw(GLuint frame, GLuint picture, glm::ivec2 size, const Glow& glow);

  private:
    struct Small {
        GlFramebuffer frame;
        GlTexture texture;
    };

    void Resize(glm::ivec2 size);
    void Blur(int into, GLuint source, glm::vec2 spread);
    void Cover(GLuint frame, glm::ivec2 size, GLuint source);

    GlProgram blur_;
    GlProgram add_;
    GLint spread_;
    GLint strength_;
    GlVertexArray none_;
    Small small_[2];
    glm::ivec2 smallSize_{0};
};

}  // namespace grindle
