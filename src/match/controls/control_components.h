#pragma once

namespace grindle {

class Prototypes;

// What the user's hero is steered with, and what is shown of his weapons.
void RegisterControlComponents(Prototypes& prototypes);

}  // namespace grindle
