#pragma once

#include <string_view>

namespace grindle {

// Whether nobody on the way can read what is sent to an address: by HTTPS, or within this device.
bool IsPrivateAddress(std::string_view url);

}  // namespace grindle
