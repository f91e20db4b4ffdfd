#pragma once

#include "app/config/game_config_handle.h"
#include "app/language/lang_config_handle.h"
#include "config/social/news_config_handler.h"
#include "protostore/assets/assets_config_handler.h"

namespace grindle {

class DeviceSettings;

// The databases of the program, each with its handle. Whatever is asked for first is loaded then.
// Records that are made in code look into these, too, so there can be only one at a time.
class Config : public Live {
  public:
    // Uses only the data that came with the program.
    explicit Config(const ResourceStore& resources) : Config(resources, {}, false) {}
    // Downloads are kept in the folder, those of the game's data until a program runs that is
    // another, or came with other data.
    Config(const ResourceStore& resources, std::filesystem::path dataFolder,
           DeviceSettings& device);
    ~Config();

    // Frees databases that were replaced by downloads. For the time between two login sessions,
    // when nothing refers to them any more.
    void ReleaseReplaced();

    TesselRoot& Root = TesselRoot::Default();
    TesselRoot BakedRoot;  // of the copies that came with the program

  private:
    Config(const ResourceStore& resources, std::filesystem::path dataFolder, bool isNewVersion);
    // New game data: news look up again what they show of it, such as heroes and their cards.
    void OnGameChanged() { News.LookUpAgain(); }

    ConfigPlaces places_;

  public:
    GameConfigHandle Game;
    AssetsConfigHandler Assets;
    LangConfigHandle Lang;
    QZNewsConfigHandler News;
};

}  // namespace grindle
