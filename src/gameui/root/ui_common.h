#pragma once

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"

namespace grindle {

// What all screens of the game share.
inline const UICommonConfig& UiCommonOf(GameConfigHandle& config) {
    return OrDefault(OrDefault(config.Data().uiFrontEnd).common);
}

}  // namespace grindle
