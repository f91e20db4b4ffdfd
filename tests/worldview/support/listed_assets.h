#pragma once

#include <memory>
#include <string>
#include <vector>

#include "protostore/assets/assets.h"

namespace grindle {

// The catalogue of a game whose records name these prototypes.
inline std::shared_ptr<AssetsConfig> ListAssets(const std::vector<std::string>& ids) {
    auto catalogue = std::make_shared<AssetsConfig>();
    for (const std::string& id : ids) {
        ScenoAsset asset;
        asset.id = id;
        catalogue->assets.emplace_back(std::move(asset));
    }
    return catalogue;
}

}  // namespace grindle
