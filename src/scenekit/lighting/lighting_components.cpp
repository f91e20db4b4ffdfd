/*
 * Registers the lighting components with the prototypes in one call, so that the caller need not
 * include the header of each.
 */
#include "scenekit/lighting/lighting_components.h"

#include "engine/prototypes/prototypes.h"
#include "scenekit/lighting/lightmap_canister.h"
#include "scenekit/lighting/vertex_lighting.h"

namespace grindle {

void RegisterLightingComponents(Prototypes& prototypes) {
    prototypes.Register<LightProbeGroup, AutoLightProbe, VertexLighting, LightProbesToVertColour,
                        LightmapCanister>();
}

}  // namespace grindle
