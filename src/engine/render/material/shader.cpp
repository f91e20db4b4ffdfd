#include "engine/render/material/shader.h"

namespace grindle {
namespace {

struct ShaderInfo {
    std::string_view name;
    bool transparent;
};

// The shaders in the order of their enumeration.
constexpr ShaderInfo kShaders[] = {
    {"Quenzel/Prop", false},         {"Quenzel/Character", false}, {"Quenzel/Hologram", true},
    {"Quenzel/Control Zone", false}, {"Quenzel/Glow", true},       {"Quenzel/Crowd", false},
    {"Quenzel/Sky", false},
};

}  // namespace

std::optional<Shader> FindShader(std::string_view name) {
    for (const ShaderInfo& info : kShaders) {
        if (info.name == name) return static_cast<Shader>(&info - kShaders);
    }
    return std::nullopt;
}

bool IsTransparent(Shader shader) {
    return kShaders[static_cast<int>(shader)].transparent;
}

bool MovesByItself(Shader shader) {
    return shader == Shader::Hologram;
}

}  // namespace grindle
