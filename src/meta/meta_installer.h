#pragma once

#include <filesystem>

namespace grindle {

class Container;

// The signed-in player and the rules of progress and economy, for one login session. The profile is
// kept in the folder. Whoever shows something binds the MetaUi.
void InstallMeta(Container& session, const std::filesystem::path& dataFolder);

}  // namespace grindle
