/*
 * Puts a drawable on the engine's stage while it is enabled.
 */
#include "engine/render/stage/drawable.h"

#include "engine/frame/engine.h"

namespace grindle {

void Drawable::OnEnable() {
    GetEngine().stage.Add(*this);
}

void Drawable::OnDisable() {
    GetEngine().stage.Remove(*this);
}

}  // namespace grindle
