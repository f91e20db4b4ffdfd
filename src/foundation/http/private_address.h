#pragma once

#include <string_view>

namespace grindle {

// Whether nobody on the way can read what is sent there: over HTTPS, or without leaving this device.
bool IsPrivateAddress(std::string_view url);

}  // namespace grindle
