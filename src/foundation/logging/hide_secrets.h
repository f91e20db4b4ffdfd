#pragma once

#include <optional>
#include <span>
#include <vector>

#include "foundation/logging/log_value.h"

namespace grindle {

// Logs leave the device with error records and bug reports, so nobody may find in them what lets
// them log in as the player. This finds tickets, tokens and passwords by the word before them
// ("ticket=...", "\"authTicket\":\"...\"", or the value after the value "token") and returns the
// message with stars in their place; nothing, when there are none.
std::optional<std::vector<LogValue>> HideSecrets(std::span<const LogValue> message);

}  // namespace grindle
