/*
 * Keeps a light on the engine's stage while it is enabled.
 */
#include "engine/render/stage/light.h"

#include "engine/frame/engine.h"

namespace grindle {

void Light::OnEnable() {
    GetEngine().stage.Add(*this);
}

void Light::OnDisable() {
    GetEngine().stage.Remove(*this);
}

}  // namespace grindle
