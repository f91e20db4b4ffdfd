#pragma once

#include <GLES3/gl3.h>

#include <utility>

namespace grindle {

// Owns an object of OpenGL. Only to be made, used and ended while the context is current.
template <auto Generate, auto Delete>
class GlName {
  public:
    GlName() { Generate(1, &name_); }
    GlName(GlName&& other) noexcept : name_(std::exchange(other.name_, 0)) {}
    GlName& operator=(GlName&& other) noexcept {
        std::swap(name_, other.name_);
        return *this;
    }
    ~GlName() {
        if (name_) Delete(1, &name_);
    }
    operator GLuint() const { return name_; }  // NOLINT: stands for the name everywhere

  private:
    GLuint name_ = 0;
};

using GlBuffer = GlName<glGenBuffers, glDeleteBuffers>;
using GlTexture = GlName<glGenTextures, glDeleteTextures>;
using GlVertexArray = GlName<glGenVertexArrays, glDeleteVertexArrays>;
using GlFramebuffer = GlName<glGenFramebuffers, glDeleteFramebuffers>;
using GlRenderbuffer = GlName<glGenRenderbuffers, glDeleteRenderbuffers>;

}  // namespace grindle
