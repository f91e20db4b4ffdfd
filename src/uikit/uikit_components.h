/*
 * Makes the UI kit's types known through one call.
 */
#pragma once

namespace grindle {

class Prototypes;

void RegisterUiKitComponents(Prototypes& prototypes);

}  // namespace grindle
