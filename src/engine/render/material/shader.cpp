#include "engine/render/material/shader.h"

namespace grindle {

bool IsTransparent(Shader shader) {
    return shader == Shader::Hologram || shader == Shader::Glow;
}

bool MovesByItself(Shader shader) {
    return shader == Shader::Hologram;
}

}  // namespace grindle
