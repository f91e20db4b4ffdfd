#include "app/config/config.h"

namespace grindle {

Config::Config(const ResourceStore& resources, std::filesystem::path dataFolder)
    : places_{Root, BakedRoot, resources, std::move(dataFolder)},
      Game(places_),
      Assets(places_),
      Lang(places_) {
    Root.LazyLoadCallback = [this](const RecordType& type) {
        if (&type == &GameConfig::kType) Game.Data();
        if (&type == &AssetsConfig::kType) Assets.Data();
        if (&type == &LangConfig::kType) Lang.Data();
    };
    BakedRoot.LazyLoadCallback = [this](const RecordType& type) {
        if (&type == &GameConfig::kType) Game.BakedConfig();
        if (&type == &AssetsConfig::kType) Assets.BakedConfig();
        if (&type == &LangConfig::kType) Lang.BakedConfig();
    };
}

}  // namespace grindle
