#pragma once

namespace grindle {

// As relays, matchmaking and the log collector know this client. Who plays together must agree.
inline constexpr const char* kAppVersion = "0.2.1.1514";

}  // namespace grindle
