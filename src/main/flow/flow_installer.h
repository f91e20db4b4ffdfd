#pragma once

namespace grindle {

class Container;

// What leads from the start to the menu, into matches and back.
void InstallAppFlow(Container& app);
void InstallSessionFlow(Container& session);

}  // namespace grindle
