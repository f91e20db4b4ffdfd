#pragma once

namespace grindle {

class Container;

// The root of all screens, which exists once.
void InstallGameUi(Container& app);

// What every scope needs to show something on it.
void InstallScopeUi(Container& scope);

}  // namespace grindle
