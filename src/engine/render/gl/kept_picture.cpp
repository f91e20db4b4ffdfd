#include "engine/render/gl/kept_picture.h"

#include <GLES3/gl31.h>
// This header needs the types of the one before it.
#include <GLES2/gl2ext.h>

#include <string_view>
#include <utility>

#include "engine/render/gl/sprite_pass.h"

namespace grindle {
namespace {

bool HasExtension(std::string_view name) {
    GLint count = 0;
    glGetIntegerv(GL_NUM_EXTENSIONS, &count);
    for (GLint i = 0; i < count; ++i) {
        const auto* known =
            reinterpret_cast<const char*>(glGetStringi(GL_EXTENSIONS, static_cast<GLuint>(i)));
        if (known && known == name) return true;
    }
    return false;
}

}  // namespace

bool KeptPicture::IsPossible() {
    GLint samples = 0;
    glGetIntegerv(GL_SAMPLES, &samples);
    if (samples > 0 || !HasExtension("GL_MESA_framebuffer_flip_y") ||
        !HasExtension("GL_EXT_texture_format_BGRA8888")) {
        return false;
    }
    // Older contexts know the names, but cannot turn the rows or draw into such colours.
    Bind({1, 1});
    GLint turned = GL_FALSE;
    glGetFramebufferParameteriv(GL_FRAMEBUFFER, GL_FRAMEBUFFER_FLIP_Y_MESA, &turned);
    const bool isWhole = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    return turned && isWhole;
}

void KeptPicture::Bind(glm::ivec2 size) {
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    if (size == std::exchange(size_, size)) return;
    glBindTexture(GL_TEXTURE_2D, colours_);
    SetTextureRules();
    glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, size.x, size.y, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE,
                 nullptr);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, colours_, 0);
    glFramebufferParameteri(GL_FRAMEBUFFER, GL_FRAMEBUFFER_FLIP_Y_MESA, GL_TRUE);
    glBindRenderbuffer(GL_RENDERBUFFER, depth_);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, size.x, size.y);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth_);
}

void KeptPicture::Show() const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame_);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, size_.x, size_.y, 0, 0, size_.x, size_.y, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

}  // namespace grindle
