#include "engine/render/material/material.h"

#include <initializer_list>

namespace grindle {
namespace {

constexpr uint32_t For(std::initializer_list<Shader> shaders) {
    uint32_t mask = 0;
    for (const Shader shader : shaders) mask |= 1u << static_cast<int>(shader);
    return mask;
}

template <class T>
struct Property {
    std::string_view name;
    T Material::*member;
    uint32_t shaders;
};
constexpr Property<Colour> kColours[] = {
    {"_Color", &Material::colour, ~0u},
    {"_FlashColor", &Material::flashColour, For({Shader::Character, Shader::Hologram})},
    {"_OutlineColor", &Material::outline, For({Shader::Character})},
};
constexpr Property<float> kFloats[] = {
    {"_TimeFill", &Material::timeFill, For({Shader::ControlZone})},
    {"_On", &Material::on, For({Shader::ControlZone})},
    {"_Captured", &Material::captured, For({Shader::ControlZone})},
};

template <class T, size_t N>
T Material::*Find(const Property<T> (&properties)[N], Shader shader, std::string_view name) {
    for (const Property<T>& property : properties) {
        if (property.name == name && property.shaders >> static_cast<int>(shader) & 1) {
            return property.member;
        }
    }
    return nullptr;
}

}  // namespace

bool Material::Has(std::string_view property) const {
    return Find(kColours, shader, property) || Find(kFloats, shader, property);
}

Colour Material::GetColour(std::string_view property) const {
    const auto member = Find(kColours, shader, property);
    return member ? this->*member : Colour{0, 0, 0, 0};
}

void Material::SetColour(std::string_view property, Colour value) {
    if (const auto member = Find(kColours, shader, property)) this->*member = value;
}

float Material::GetFloat(std::string_view property) const {
    const auto member = Find(kFloats, shader, property);
    return member ? this->*member : 0;
}

void Material::SetFloat(std::string_view property, float value) {
    if (const auto member = Find(kFloats, shader, property)) this->*member = value;
}

void ReadValue(const AuthoredValue& from, std::shared_ptr<Material>& to) {
    to = std::make_shared<Material>();
    ReadValue(from, *to);
}

}  // namespace grindle
