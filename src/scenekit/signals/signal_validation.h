#pragma once

namespace grindle {

// Switches on all checks of how signals are used, those included that need to know about scenes.
// For development builds.
void EnableSignalValidation();

}  // namespace grindle
