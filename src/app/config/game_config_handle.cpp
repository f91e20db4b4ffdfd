#include "app/config/game_config_handle.h"

namespace grindle {

const GameConfigCache& GameConfigHandle::Cache() {
    Data();
    return *caches_.back();
}

void GameConfigHandle::ReleaseReplacedCaches() {
    if (caches_.size() > 1) caches_.erase(caches_.begin(), caches_.end() - 1);
}

void GameConfigHandle::Complete(TesselDatabase& config) const {
    FillTotals(static_cast<GameConfig&>(config));
}

void GameConfigHandle::OnReplaced() {
    caches_.push_back(std::make_unique<GameConfigCache>(Data()));
}

// Game data without screens leaves nobody to ask the player for another download, and without the
// settings of matches none starts.
void GameConfigHandle::CheckUsable(const TesselDatabase& config) const {
    const auto& game = static_cast<const GameConfig&>(config);
    if (!game.uiFrontEnd || !game.GameplaySettings) throw Error("CONFIG NOT LOADED");
}

}  // namespace grindle
