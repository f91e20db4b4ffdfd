#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "config/transfer/match.h"

namespace grindle {

// Records as they travel inside JSON. Reading throws for anything else.
std::string ToBase64(const ProtoItem& record);
std::shared_ptr<const WorldSetupTO> SetupFromBase64(std::string_view text, TesselRoot& root);

}  // namespace grindle
