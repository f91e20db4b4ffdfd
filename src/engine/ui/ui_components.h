#pragma once

namespace grindle {

class Prototypes;

// Everything that prototypes of the UI may be made of.
void RegisterUiComponents(Prototypes& prototypes);

}  // namespace grindle
