#include "main/logging/device_header.h"

#include "foundation/platform/app_version.h"

namespace grindle {

std::string GetDeviceHeaderInfo(const DeviceFacts& device, std::string_view environment,
                                std::string_view configVersion) {
    std::string text;
    const auto add = [&](std::string_view name, std::string_view value) {
        text.append(name).append(": ").append(value).append("\n");
    };
    add("Device Type", device.kind);
    add("Device Name", device.name);
    add("Device OS", device.operatingSystem);
    add("Environment", environment);
    add("App Version", kAppVersion);
    add("CMS Version", configVersion);
    return text + "*****";
}

}  // namespace grindle
