#pragma once

#include <filesystem>
#include <memory>

#include "config/root/game_config_cache.h"

namespace grindle {

// The game's databases as the build has packed them, registered in a root of their own.
class GameData {
  public:
    static constexpr const char* kGameFile = "game.db";
    static constexpr const char* kTextsFile = "texts.db";

    explicit GameData(const std::filesystem::path& folder);

    TesselRoot& Root() { return root_; }
    const GameConfig& Config() const { return cache_->Config; }
    const GameConfigCache& Cache() const { return *cache_; }

  private:
    TesselRoot root_;
    std::unique_ptr<GameConfigCache> cache_;
};

}  // namespace grindle
