#pragma once

#include <memory>

#include "config/root/game_config_cache.h"
#include "foundation/platform/resource_store.h"

namespace grindle {

// The game's databases as they came with the program, registered in a root of their own.
class GameData {
  public:
    explicit GameData(const ResourceStore& resources);

    TesselRoot& Root() { return root_; }
    const GameConfig& Config() const { return cache_->Config; }
    const GameConfigCache& Cache() const { return *cache_; }

  private:
    TesselRoot root_;
    std::unique_ptr<GameConfigCache> cache_;
};

}  // namespace grindle
