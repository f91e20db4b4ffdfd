#pragma once

#include "engine/prototypes/prototypes.h"
#include "engine/render/stage/camera.h"
#include "engine/render/stage/light.h"
#include "engine/render/stage/mesh_drawable.h"
#include "engine/render/stage/particle_system.h"
#include "engine/render/stage/world_sprites.h"

namespace grindle {

// Lets prototypes use everything that can be seen.
inline void RegisterStageComponents(Prototypes& prototypes) {
    prototypes.Register<Camera, Light, MeshRenderer, SkinnedMeshRenderer, ParticleSystem,
                        LineRenderer, WorldText, FloorShadow>();
}

}  // namespace grindle
