#pragma once

#include <span>
#include <string_view>

#include "net/match/contract/match_app.h"
#include "net/match/contract/multiplayer_room.h"

namespace grindle {

// The setup of a match as somebody else has written it. Throws an Error when it is broken, or asks
// for what nobody may ask of strangers. In JSON it travels as Base64.
SetupPtr ReadNetworkSetup(std::span<const uint8_t> bytes, const IMatchApp& app);
SetupPtr ReadNetworkSetup(std::string_view base64, const IMatchApp& app);

}  // namespace grindle
