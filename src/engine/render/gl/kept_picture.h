#pragma once

#include <glm/vec2.hpp>

#include "engine/render/gl/gl_name.h"

namespace grindle {

// What the screen shows, for as long as most of it stays the same.
class KeptPicture {
  public:
    // Whether showing a kept picture is cheaper than drawing: it needs the screen's own order of
    // rows and colours, or software OpenGL would work on each pixel instead of copying them.
    bool IsPossible();

    // Lets the picture be drawn into. Its pixels are those of the last time, if it had that size.
    void Bind(glm::ivec2 size);
    // Puts the picture on the screen, which is then to be drawn into again.
    void Show() const;

  private:
    GlFramebuffer frame_;
    GlTexture colours_;
    GlRenderbuffer depth_;
    glm::ivec2 size_{0};
};

}  // namespace grindle
