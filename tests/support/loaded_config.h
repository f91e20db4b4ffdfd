#pragma once

#include <memory>

#include "config/root/game_config_cache.h"

namespace grindle {

// A configuration as the game has it: read from bytes, in a root of its own, with its cache.
class LoadedConfig {
  public:
    explicit LoadedConfig(const GameConfig& made)
        : database_(ReadDatabase<GameConfig>(made.ToBytes(), root_)) {
        FillTotals(*database_);
        root_.Register(database_, true);
        cache_ = std::make_unique<GameConfigCache>(*database_);
    }

    const GameConfig* operator->() const { return database_.get(); }
    const GameConfig& Data() const { return *database_; }
    const GameConfigCache& Cache() const { return *cache_; }
    TesselRoot& Root() { return root_; }

  private:
    TesselRoot root_;
    std::shared_ptr<GameConfig> database_;
    std::unique_ptr<GameConfigCache> cache_;
};

}  // namespace grindle
