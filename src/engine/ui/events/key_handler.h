#pragma once

#include "engine/window/window_event.h"

namespace grindle {

class Component;
class Engine;

// A component that says which of the keys that are struck and not held are its own while it is
// seen. The key back of a phone comes as Escape.
class KeyHandler {
  public:
    static bool IsStruck(Key key) {
        return key == Key::Enter || key == Key::Escape ||
               (key >= Key::Digit1 && key <= Key::Digit0);
    }

    // Keys that it owns nobody else hears of, whether it does anything or not.
    virtual bool Owns(Key key) const = 0;
    virtual void OnStruck(Key key) = 0;

  protected:
    ~KeyHandler() = default;
};

// The owner of a key: of all that lie on the screen the foremost is asked first, as a pointer would
// meet it. Null when nobody there wants it.
Component* OwnerOf(Key key, Engine& engine);

}  // namespace grindle
