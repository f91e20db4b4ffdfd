#pragma once

namespace grindle {

class Container;
class IMatchApp;

// What a login session has to do with services beyond this device.
void InstallServices(Container& session, IMatchApp& app);

}  // namespace grindle
