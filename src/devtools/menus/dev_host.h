#pragma once

#include <filesystem>
#include <functional>
#include <string>

namespace grindle {

// What the tools need of the program around them. It fills in what it has.
struct DevHost {
    std::function<std::string()> DeviceHeader;       // above a log that is mailed
    std::function<void(float factor)> ResizeWindow;  // makes it that much larger
    std::filesystem::path ReplayFile;                // the replay of the last match
};

}  // namespace grindle
