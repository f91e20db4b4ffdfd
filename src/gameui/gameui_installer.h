#pragma once

namespace grindle {

class Container;

// The root of all screens, which exists once.
void InstallGameUi(Container& app);

// What every scope needs to show something on it.
void InstallScopeUi(Container& scope);

// The same for a login session, with the screens' answer to the rules of progress and economy.
void InstallSessionUi(Container& session);

}  // namespace grindle
