#include "engine/render/gl/program.h"

#include <utility>

#include "engine/render/gl/graphics_error.h"

namespace grindle {
namespace {

GLuint Compile(GLenum kind, const std::string& defines, const char* body) {
    const std::string head =
        "#version 300 es\nprecision highp float;\nprecision highp int;\n" + defines;
    const char* source[] = {head.c_str(), body};
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 2, source, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) {
        char reason[2000] = "";
        glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
        glDeleteShader(shader);
        throw GraphicsError(std::string("A shader does not compile: ") + reason);
    }
    return shader;
}

}  // namespace

GlProgram::GlProgram(const std::string& defines, const char* vertexBody, const char* fragmentBody)
    : name_(glCreateProgram()) {
    for (const GLuint shader : {Compile(GL_VERTEX_SHADER, defines, vertexBody),
                                Compile(GL_FRAGMENT_SHADER, defines, fragmentBody)}) {
        glAttachShader(name_, shader);
        glDeleteShader(shader);  // the program keeps it
    }
    glLinkProgram(name_);
    GLint done = 0;
    glGetProgramiv(name_, GL_LINK_STATUS, &done);
    if (!done) {
        char reason[2000] = "";
        glGetProgramInfoLog(name_, sizeof reason, nullptr, reason);
        throw GraphicsError(std::string("A shader does not link: ") + reason);
    }
}

GlProgram::GlProgram(GlProgram&& other) noexcept : name_(std::exchange(other.name_, 0)) {}

GlProgram::~GlProgram() {
    if (name_) glDeleteProgram(name_);
}

}  // namespace grindle
