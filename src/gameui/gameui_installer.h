#pragma once

namespace grindle {

class Container;

// The root of all screens, which exists once.
void InstallGameUi(Container& app);

// What every scope needs to show something on the root of all screens.
void InstallScopeUi(Container& scope);

// What a login session needs, with the screens' answer to the rules of progress and economy.
void InstallSessionUi(Container& session);

}  // namespace grindle
