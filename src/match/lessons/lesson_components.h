#pragma once

namespace grindle {

class Prototypes;

// What the prototypes of lessons and of level scripts are made of.
void RegisterLessonComponents(Prototypes& prototypes);

}  // namespace grindle
