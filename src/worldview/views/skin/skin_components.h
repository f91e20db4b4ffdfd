#pragma once

namespace grindle {

class Prototypes;

// What the prototypes of heroes, of their gear, and of other things that move may name.
void RegisterSkinComponents(Prototypes& prototypes);

}  // namespace grindle
