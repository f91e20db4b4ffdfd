#pragma once

#include <GLES3/gl3.h>

#include <string>

namespace grindle {

// A compiled and linked pair of shaders. Throws the compiler's words when it refuses.
class GlProgram {
  public:
    // The defines come before the bodies of both shaders.
    GlProgram(const std::string& defines, const char* vertexBody, const char* fragmentBody);
    GlProgram(GlProgram&& other) noexcept;
    GlProgram& operator=(GlProgram&&) = delete;
    ~GlProgram();

    operator GLuint() const { return name_; }  // NOLINT: stands for the name everywhere
    GLint Uniform(const char* name) const { return glGetUniformLocation(name_, name); }

  private:
    GLuint name_;
};

}  // namespace grindle
