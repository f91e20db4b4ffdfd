#pragma once

#include <filesystem>

namespace grindle {

class Container;

// Where profiles are kept, for all sessions.
void InstallSaves(Container& app, const std::filesystem::path& dataFolder);
// The signed-in player and the rules of progress and economy, for one login session. Whoever shows
// something binds the MetaUi.
void InstallMeta(Container& session);

}  // namespace grindle
