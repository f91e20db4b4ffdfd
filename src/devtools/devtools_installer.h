/*
 * Declares the call that binds the developer tools to a container.
 */
#pragma once

namespace grindle {

class Container;

void InstallDevTools(Container& app);

}  // namespace grindle
