#pragma once

#include "engine/objects/fields.h"

namespace grindle {

// Stands on a hero's body as matches show it, small and from above, and names the one with a face
// that is shown from near: in portraits, on the stages before and after a match.
class CloseUp : public Component {
  public:
    SceneObject* body = nullptr;

    static constexpr auto Fields() { return FieldsOf<&CloseUp::body>(); }
};

}  // namespace grindle
