#pragma once

namespace grindle {

class Prototypes;

// Everything that the prototypes of the game may name.
void RegisterMatchComponents(Prototypes& prototypes);

}  // namespace grindle
