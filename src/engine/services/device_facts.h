#pragma once

#include <string>
#include <string_view>

namespace grindle {

// What is known about the machine and its owner's habits. It does not change while the program
// runs; texts are empty where nothing is known.
struct DeviceFacts {
    std::string kind = "Desktop";
    std::string platform;         // "Linux"
    std::string operatingSystem;  // "Debian GNU/Linux 12 (bookworm)"
    std::string model;
    std::string name;
    std::string graphics;  // for whoever has a renderer to fill in
    std::string language = "en";
    std::string region;        // "GB"
    std::string timeZoneName;  // "Europe/London"
    int processors = 1;
    int memoryMegabytes = 0;
    int graphicsMemoryMegabytes = 0;

    // How its owner writes numbers: "en-GB".
    std::string Culture() const { return language + "-" + region; }
};

DeviceFacts ReadDeviceFacts();

// Language and region out of what the system calls a locale: "en_GB.UTF-8".
void ReadLocale(std::string_view locale, DeviceFacts& facts);

}  // namespace grindle
