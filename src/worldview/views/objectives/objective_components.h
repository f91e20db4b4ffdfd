#pragma once

namespace grindle {

class Prototypes;

// Makes the props of the modes known to prototypes: zones, the cart and its road.
void RegisterObjectiveComponents(Prototypes& prototypes);

}  // namespace grindle
