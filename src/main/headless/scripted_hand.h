#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/input/input.h"

namespace grindle {

class Component;
class Engine;

// Does to the UI what a person in front of the window does: it finds elements by their names or by
// what is written on them, and cannot press what lies behind something else. Of several that are
// called alike, "join of Foxes" is the one that stands nearest to that text.
class ScriptedHand {
  public:
    explicit ScriptedHand(Engine& engine) : engine_(engine) {}

    // Presses an element, asked in each frame. False as long as it cannot be pressed, or still
    // moves. A tab that a badge has led to is where he wants to be.
    bool Press(std::string_view element);
    // Whether an element is there, but does nothing.
    bool Rests(std::string_view element) const;
    void Write(const std::string& text) const;
    void Strike(Key key) const;

    bool Sees(std::string_view text) const;
    // What is written on an element; empty when there is none.
    std::string Read(std::string_view element) const;
    std::string ReadAll() const;

  private:
    template <class T>
    std::vector<T*> FindAll() const;
    bool IsChosenTab(std::string_view element) const;
    bool IsWithinReach(const Component& control) const;

    Engine& engine_;
    glm::vec2 aim_{-1};
};

}  // namespace grindle
