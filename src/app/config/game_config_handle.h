#pragma once

#include <memory>

#include "config/root/game_config_cache.h"
#include "protostore/handles/config_handle.h"

namespace grindle {

// The game's configuration, with what is worked out from it.
class GameConfigHandle : public ConfigHandle<GameConfig> {
  public:
    using ConfigHandle::ConfigHandle;

    const GameConfigCache& Cache();

  protected:
    void OnReplaced() override;

  private:
    // The last one is that of the current configuration. Matches still use the older ones.
    std::vector<std::unique_ptr<GameConfigCache>> caches_;
};

}  // namespace grindle
