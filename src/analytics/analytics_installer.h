#pragma once

#include <filesystem>

namespace grindle {

class Container;

// Installs what takes events to the services of the deployment, and measures how the device copes.
// Events that wait are kept in the folder.
//
// To be called after whatever tells the session that the player goes away: its last event has to be
// there before the loggers put everything in order.
void InstallAnalytics(Container& app, const std::filesystem::path& dataFolder);

// Installs what tells of one player. The caller binds who that is.
void InstallSessionAnalytics(Container& session);

}  // namespace grindle
