/*
 * Declares the call that makes the UI's components known to prototypes.
 */
#pragma once

namespace grindle {

class Prototypes;

void RegisterGameUiComponents(Prototypes& prototypes);

}  // namespace grindle
