#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace grindle {

class Component;
class Live;
class SceneObject;
struct Colour;

// What tools show of a value: its text, and the objects that it refers to.
struct ShownValue {
    std::string text;
    std::vector<const Live*> objects;

    void Add(std::string_view words) { text += words; }
    void Add(double number);
    void Add(const Colour& colour);
    void Add(const SceneObject* object);
    void Add(const Component* component);
};

}  // namespace grindle
