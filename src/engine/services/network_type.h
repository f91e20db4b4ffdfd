#pragma once

#include <string>

namespace grindle {

// How the device reaches others: "WIFI" for any network of its own, or "none".
std::string ReadNetworkType();

}  // namespace grindle
