#pragma once

#include <string>

#include "foundation/core/live.h"

namespace grindle {

// Watches in development builds how signals are used. Misuse is reported as an error in the log:
// callbacks that were added twice, that nobody can remove again, or whose object is gone. The
// signals themselves go on as ever.
class GameSignalsValidator {
  public:
    static void EnableAllValidations();

    // The path of a component that is not active in its scene, and an empty text for everything
    // else. Set by those who know scene objects.
    static inline std::string (*PathIfInactive)(const Live& target) = nullptr;
};

}  // namespace grindle
