#pragma once

#include <memory>
#include <string_view>

#include "engine/objects/fields.h"
#include "engine/render/colour.h"
#include "engine/render/material/shader.h"

namespace grindle {

// How a surface looks: a shader and its settings. A value: a copy is a material of its own. The
// renderers of many objects may share one, and whoever wants to change the look of a single object
// takes that renderer's own copy first.
struct Material {
    Shader shader = Shader::Prop;
    Colour colour;
    Colour flashColour{0, 0, 0, 0};          // covers the surface as far as it is opaque
    Colour outline = Colour::Hex(0x1B2036);  // the line around a character
    // What shows a figure behind things that hide it: its shape in this colour, or nothing.
    Colour shape{0, 0, 0, 0};
    // The state of a control zone, each part from 0 to 1.
    float timeFill = 0;
    float on = 0;
    float captured = 0;

    bool operator==(const Material&) const = default;

    // Settings by the names that content uses. One that the shader does not know is not there:
    // reading gives the empty value and writing does nothing.
    bool Has(std::string_view property) const;
    Colour GetColour(std::string_view property) const;
    void SetColour(std::string_view property, Colour value);
    float GetFloat(std::string_view property) const;
    void SetFloat(std::string_view property, float value);

    static constexpr auto Fields() {
        using M = Material;
        return FieldsOf<&M::shader, &M::colour, &M::flashColour, &M::outline, &M::shape,
                        &M::timeFill, &M::on, &M::captured>();
    }
};

// A material that a prototype writes is one of its own, shared by all copies of the prototype.
void ReadValue(const AuthoredValue& from, std::shared_ptr<Material>& to);

}  // namespace grindle
