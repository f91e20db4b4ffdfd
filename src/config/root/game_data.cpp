#include "config/root/game_data.h"

#include <fstream>
#include <iterator>

#include "config/root/lang_config.h"

namespace grindle {
namespace {

template <class Database>
std::shared_ptr<Database> Load(const std::filesystem::path& file, TesselRoot& root) {
    std::ifstream input(file, std::ios::binary);
    const Bytes bytes{std::istreambuf_iterator<char>(input), {}};
    if (!input) throw Error("The game's data is not there: " + file.string());
    auto database = std::make_shared<Database>(*FromBytes<Database>(bytes, &root));
    root.Register(database, true);
    return database;
}

}  // namespace

GameData::GameData(const std::filesystem::path& folder) {
    Load<LangConfig>(folder / kTextsFile, root_);
    cache_ = std::make_unique<GameConfigCache>(*Load<GameConfig>(folder / kGameFile, root_));
}

}  // namespace grindle
