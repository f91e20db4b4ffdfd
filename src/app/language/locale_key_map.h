#pragma once

#include <string>
#include <string_view>

namespace grindle {

struct DeviceFacts;

// The language of the device, by which the services tell players apart, as an ISO 639-1 code; for
// Chinese it says where, such as "zh-hk". It does not choose the language of the game.
std::string GetSystemIso6391Key(const DeviceFacts& device, std::string_view fallback);

// The name of the device's language in English, for reports.
std::string GetSystemLanguage(const DeviceFacts& device);

}  // namespace grindle
