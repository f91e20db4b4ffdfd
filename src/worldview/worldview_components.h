#pragma once

namespace grindle {

class Prototypes;

// What the prototypes of arenas, of entities and of all that stands over them may name.
void RegisterWorldViewComponents(Prototypes& prototypes);

}  // namespace grindle
