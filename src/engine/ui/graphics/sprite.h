#pragma once

#include <glm/vec4.hpp>
#include <memory>

#include "engine/render/picture/texture.h"
#include "engine/render/rect.h"

namespace grindle {

// A picture that the UI shows: a part of a texture.
struct Sprite {
    std::shared_ptr<const Texture> texture;
    Rect part{{0, 0}, {1, 1}};  // from the upper left
    // Borders keep their size when the picture is stretched: left, bottom, right, top, in pixels.
    glm::vec4 border{0};

    glm::vec2 Size() const { return part.Size() * glm::vec2(texture->Width(), texture->Height()); }
};

}  // namespace grindle
