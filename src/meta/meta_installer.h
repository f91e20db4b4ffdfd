#pragma once

#include <filesystem>

namespace grindle {

class Container;

// Installs the place where profiles are kept, for all sessions.
void InstallSaves(Container& app, const std::filesystem::path& dataFolder);
// Installs the signed-in player and the rules of progress and economy, for one login session.
// Whoever shows something binds the MetaUi.
void InstallMeta(Container& session);

}  // namespace grindle
