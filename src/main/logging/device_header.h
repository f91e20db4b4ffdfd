#pragma once

#include <string>
#include <string_view>

#include "engine/services/device_facts.h"

namespace grindle {

// The lines above a report that a player or tester sends: on what it happened.
std::string GetDeviceHeaderInfo(const DeviceFacts& device, std::string_view environment,
                                std::string_view configVersion);

}  // namespace grindle
