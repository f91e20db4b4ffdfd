#pragma once

namespace grindle {

class Prototypes;

// What prototypes of the HUD over a match are made of.
void RegisterLevelHudComponents(Prototypes& prototypes);

}  // namespace grindle
