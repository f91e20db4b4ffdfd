/*
 * Declares the single call that registers the components of the menus.
 */
#pragma once

namespace grindle {

class Prototypes;

void RegisterMenuComponents(Prototypes& prototypes);

}  // namespace grindle
