#pragma once

namespace grindle {

// This client's version for relays, matchmaking and logs. Who plays together must agree on it.
inline constexpr const char* kAppVersion = "0.2.1.1514";

}  // namespace grindle
