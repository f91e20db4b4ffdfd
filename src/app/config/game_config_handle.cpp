#include "app/config/game_config_handle.h"

namespace grindle {

const GameConfigCache& GameConfigHandle::Cache() {
    Data();
    return *caches_.back();
}

// Nobody else has the new database yet, so its totals may still be filled in.
void GameConfigHandle::OnReplaced() {
    caches_.push_back(std::make_unique<GameConfigCache>(const_cast<GameConfig&>(Data())));
}

// Without screens there would be nobody to ask the player for another download.
void GameConfigHandle::CheckUsable(const TesselDatabase& config) const {
    if (!static_cast<const GameConfig&>(config).uiFrontEnd) throw Error("CONFIG NOT LOADED");
}

}  // namespace grindle
