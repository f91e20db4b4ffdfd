#pragma once

#include "foundation/core/live.h"

namespace grindle {

class DevGui;

// Something that developers see over the game.
class DevTool : public Live {
  public:
    // Puts the tool together with Dear ImGui, anew in each frame that shows it.
    virtual void DrawGui(DevGui& gui) = 0;
    // Whether the tool wants all keys, and not only what is typed into its fields.
    virtual bool TakesKeys() const { return false; }
};

}  // namespace grindle
