/*
 * Raises an event in two stages: first it triggers whatever can be triggered on the authored
 * parts, in list order, then it dispatches to listeners in code. Copying and reading touch the
 * parts alone.
 */
#include "uikit/sequences/authored_event.h"

#include "engine/objects/field_values.h"

namespace grindle {

void AuthoredEvent::Raise() {
    std::vector<Component*> components;  // a copy, as triggered ones may do anything
    for (const SceneObject* part : parts_) {
        components.insert(components.end(), part->Components().begin(), part->Components().end());
    }
    for (Component* component : components) {
        if (auto* triggerable = dynamic_cast<Triggerable*>(component)) triggerable->Trigger();
    }
    Dispatch();
}

void CopyValue(const AuthoredEvent& from, AuthoredEvent& to) {
    CopyValue(from.parts_, to.parts_);
}

void ReadValue(const AuthoredValue& from, AuthoredEvent& to) {
    ReadValue(from, to.parts_);
}

}  // namespace grindle
