#pragma once

#include "engine/ui/graphics/label.h"

namespace grindle {

// Fills the keys that the hero walks with into the text on its object: [up], [left], [down] and
// [right]. They are places, and have other letters on other keyboards.
class WalkingKeys : public Component {
  public:
    void OnStart() override;
};

}  // namespace grindle
