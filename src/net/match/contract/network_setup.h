#pragma once

#include <span>
#include <string_view>

#include "foundation/core/errors.h"
#include "net/match/contract/match_app.h"
#include "net/match/contract/multiplayer_room.h"

namespace grindle {

// A match by other rules or data than ours: the same inputs would lead elsewhere here.
struct OtherVersionError : Error {
    OtherVersionError() : Error("This match has another version.") {}
};

// The setup of a match as somebody else has written it. Throws an OtherVersionError, or another
// Error when it is broken or asks for what nobody may ask of strangers. In JSON it travels as
// Base64.
SetupPtr ReadNetworkSetup(std::span<const uint8_t> bytes, const IMatchApp& app);
SetupPtr ReadNetworkSetup(std::string_view base64, const IMatchApp& app);

}  // namespace grindle
