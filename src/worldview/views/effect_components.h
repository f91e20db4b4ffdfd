#pragma once

namespace grindle {

class Prototypes;

// What views, effects and the HUD are made of: colours, lines, rings and small movements.
void RegisterEffectComponents(Prototypes& prototypes);

}  // namespace grindle
