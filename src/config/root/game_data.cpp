#include "config/root/game_data.h"

#include "config/root/lang_config.h"
#include "protostore/assets/assets.h"

namespace grindle {
namespace {

template <class Database>
std::shared_ptr<Database> Load(const ResourceStore& resources, const char* key, TesselRoot& root) {
    const auto bytes = resources.Read(key);
    if (!bytes) throw Error("The program came without " + std::string(key) + ".");
    auto database = std::make_shared<Database>(*FromBytes<Database>(*bytes, &root));
    root.Register(database, true);
    return database;
}

}  // namespace

GameData::GameData(const ResourceStore& resources) {
    Load<AssetsConfig>(resources, "data/assets", root_);
    Load<LangConfig>(resources, "data/texts", root_);
    cache_ = std::make_unique<GameConfigCache>(*Load<GameConfig>(resources, "data/game", root_));
}

}  // namespace grindle
