#pragma once

namespace grindle {

class Config;
class Container;
class DeviceSettings;
class Prototypes;
class ResourceStore;

// The services of the app that exist once: its data, and the loader of everything that is shown.
void InstallApp(Container& app, const ResourceStore& resources, Config& config,
                Prototypes& prototypes);

// Installs whatever follows the settings of the device, from now on.
void InstallDevice(Container& app, DeviceSettings& device);

// Installs services that every scope has of its own: what they make takes its services from there.
void InstallScope(Container& scope);

}  // namespace grindle
