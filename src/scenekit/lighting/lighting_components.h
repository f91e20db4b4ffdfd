#pragma once

namespace grindle {

class Prototypes;

// Makes the light that scenery brings along known to prototypes.
void RegisterLightingComponents(Prototypes& prototypes);

}  // namespace grindle
