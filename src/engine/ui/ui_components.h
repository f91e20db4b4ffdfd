#pragma once

namespace grindle {

class Prototypes;

// Registers everything that prototypes of the UI may be made of.
void RegisterUiComponents(Prototypes& prototypes);

}  // namespace grindle
