#pragma once

#include <vector>

#include "engine/objects/scene_object.h"
#include "engine/prototypes/authored_value.h"
#include "foundation/signals/signal.h"

namespace grindle {

// A component that does one thing, which the authors of prototypes may set off with an event.
class Triggerable {
  public:
    virtual void Trigger() = 0;

  protected:
    ~Triggerable() = default;
};

// An event that code listens to as to any signal, and authors by a list of parts: everything on
// them that can be triggered is, before the code hears of it.
class AuthoredEvent : public Signal<> {
  public:
    AuthoredEvent() = default;
    // Who listens in code listens to one event, not to its copies.
    AuthoredEvent(const AuthoredEvent& other) : Signal(), parts_(other.parts_) {}
    AuthoredEvent& operator=(const AuthoredEvent& other) {
        parts_ = other.parts_;
        return *this;
    }

    void Raise();

    friend void CopyValue(const AuthoredEvent& from, AuthoredEvent& to);
    friend void ReadValue(const AuthoredValue& from, AuthoredEvent& to);

  private:
    std::vector<SceneObject*> parts_;
};

}  // namespace grindle
