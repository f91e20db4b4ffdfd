#include "engine/objects/shown_value.h"

#include <cstdio>

#include "engine/objects/component.h"
#include "engine/objects/scene_object.h"
#include "engine/render/colour.h"
#include "foundation/logging/log_value.h"

namespace grindle {

void ShownValue::Add(double number) {
    text += LogValue(static_cast<float>(number)).ToString();
}

void ShownValue::Add(const Colour& colour) {
    const Colour32 bytes = colour;
    char digits[10];
    std::snprintf(digits, sizeof digits, "#%02X%02X%02X%02X", bytes.r, bytes.g, bytes.b, bytes.a);
    text += digits;
}

void ShownValue::Add(const SceneObject* object) {
    text += object ? object->ToString() : "none";
    if (object) objects.push_back(object);
}

void ShownValue::Add(const Component* component) {
    text += component ? component->ToString() : "none";
    if (component) objects.push_back(component);
}

}  // namespace grindle
