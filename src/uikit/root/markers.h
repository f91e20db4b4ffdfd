#pragma once

#include "engine/objects/component.h"

namespace grindle {

// Marks what stays on its layer when the scene changes.
class QZUISceneLoadPersisted : public Component {};

// Marks elements whose selection does not count as the player being busy with the UI.
class QZUITouchPassthrough : public Component {};

}  // namespace grindle
