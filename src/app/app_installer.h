#pragma once

namespace grindle {

class Config;
class Container;
class Prototypes;
class ResourceStore;

// The services of the app that exist once: its data, and the loader of everything that is shown.
void InstallApp(Container& app, const ResourceStore& resources, Config& config,
                Prototypes& prototypes);

// Those that every scope has of its own, so that what they make takes its services from there.
void InstallScope(Container& scope);

}  // namespace grindle
