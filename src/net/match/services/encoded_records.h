#pragma once

#include <string>

#include "protostore/records/proto_item.h"

namespace grindle {

// A record as it travels inside JSON.
std::string ToBase64(const ProtoItem& record);

}  // namespace grindle
