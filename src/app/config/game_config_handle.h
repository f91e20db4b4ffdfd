#pragma once

#include <memory>

#include "config/root/game_config_cache.h"
#include "protostore/handles/config_handle.h"

namespace grindle {

// The game's configuration, with what is worked out from it.
class GameConfigHandle : public ConfigHandle<GameConfig> {
  public:
    // Earlier downloads are nothing for a program that brings a newer copy.
    GameConfigHandle(ConfigPlaces places, bool isNewVersion)
        : ConfigHandle(std::move(places)), isCacheExpired_(isNewVersion) {}

    const GameConfigCache& Cache();
    // Frees the caches of replaced configurations. Only when nothing refers to them any more.
    void ReleaseReplacedCaches();
    // Checks the data; throws when not even the copy that came with the program can be used.
    void CheckLoaded() { CheckUsable(Data()); }

  protected:
    void Complete(TesselDatabase& config) const override;
    void OnReplaced() override;
    void CheckUsable(const TesselDatabase& config) const override;
    bool IsCacheExpired() const override { return isCacheExpired_; }

  private:
    const bool isCacheExpired_;
    // The last cache is that of the current configuration. Matches still use the older ones.
    std::vector<std::unique_ptr<GameConfigCache>> caches_;
};

}  // namespace grindle
