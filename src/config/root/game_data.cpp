/*
 * Reads the assets, language and game databases from the program's resources into one root, then
 * builds the cache from the game database. Each is registered before the next is read, and a
 * missing resource ends the construction with an exception.
 */
#include "config/root/game_data.h"

#include "config/root/lang_config.h"
#include "protostore/assets/assets.h"

namespace grindle {
namespace {

template <class Database>
std::shared_ptr<Database> Load(const ResourceStore& resources, TesselRoot& root) {
    const std::string_view key = Database::kType.name;
    const auto bytes = resources.Read(key);
    if (!bytes) throw Error("The program came without " + std::string(key) + ".");
    auto database = ReadDatabase<Database>(*bytes, root);
    root.Register(database, true);
    return database;
}

}  // namespace

GameData::GameData(const ResourceStore& resources) {
    Load<AssetsConfig>(resources, root_);
    Load<LangConfig>(resources, root_);
    cache_ = std::make_unique<GameConfigCache>(*Load<GameConfig>(resources, root_));
}

}  // namespace grindle
