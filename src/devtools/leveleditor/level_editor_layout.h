#pragma once

#include "config/gameplay/layout.h"

namespace grindle {

class LevelEditorRoot;

// Puts all shapes and nodes of a layout below the root, as things in the scene. Nodes that are
// there take over what they can.
void LoadLayout(LevelEditorRoot& root, const WorldLayoutTemplate& layout);

// The layout as the scene has it now. What has not been changed stays as it was before, in its
// order.
WorldLayoutTemplate SaveLayout(LevelEditorRoot& root, const WorldLayoutTemplate& before);

}  // namespace grindle
