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

}  // namespace grindle
