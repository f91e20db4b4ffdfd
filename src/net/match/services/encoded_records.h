#pragma once

#include <string>

#include "protostore/records/proto_item.h"

namespace grindle {

// Writes a record as it travels inside JSON.
std::string ToBase64(const ProtoItem& record);

}  // namespace grindle
