#pragma once

namespace grindle {

class Container;

// What shows overlays in the scope of a level.
void InstallOverlays(Container& scope);

}  // namespace grindle
