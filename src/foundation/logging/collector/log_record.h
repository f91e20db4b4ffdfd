#pragma once

#include <cstddef>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "foundation/logging/log_value.h"

namespace grindle {

// What a record tells beside its message.
using LogFields = std::map<std::string, LogValue, std::less<>>;

// The form in which the log collector takes records: one line of JSON,
//
//     {"@message":"Lost the room","@fields":{"channel":"comms","level":"Error","errorCode":"7"}}
//
// Texts in fields are cut to so many UTF-16 units.
std::string ToRecord(std::string_view message, const LogFields& fields, size_t maxFieldLength);

}  // namespace grindle
