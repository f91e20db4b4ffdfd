#pragma once

#include "app/config/game_config_handle.h"
#include "config/root/lang_config.h"
#include "protostore/assets/assets_config_handler.h"

namespace grindle {

// The databases of the program, each with its handle. Whatever is asked for first is loaded then.
class Config {
  public:
    explicit Config(const ResourceStore& resources, std::filesystem::path dataFolder = {});

    TesselRoot Root;
    TesselRoot BakedRoot;  // of the copies that came with the program

  private:
    ConfigPlaces places_;

  public:
    GameConfigHandle Game;
    AssetsConfigHandler Assets;
    ConfigHandle<LangConfig> Lang;
};

}  // namespace grindle
