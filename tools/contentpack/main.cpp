// Packs the game's data: contentpack SOURCES TARGET. The sources are databases in JSON, each cut
// into files by subject. Whatever would break a match or a menu stops the build, with its place.
#include <rapidjson/document.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <set>

#include "config/root/game_config.h"
#include "config/root/lang_config.h"
#include "foundation/files/write_file_safely.h"
#include "protostore/assets/assets.h"
#include "protostore/json/tessel_json.h"
#include "protostore/records/field_access.h"
#include "protostore/records/record_walk.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

std::string ReadText(const fs::path& file) {
    std::ifstream input(file);
    return {std::istreambuf_iterator<char>(input), {}};
}

void CopyValue(const void* from, void* to, const FieldType& field) {
    if (field.encoding == Encoding::Record) {
        *static_cast<AnyBox*>(to) = *static_cast<const AnyBox*>(from);
    } else if (field.encoding == Encoding::String) {
        *static_cast<std::string*>(to) = *static_cast<const std::string*>(from);
    } else {
        std::memcpy(to, from, SizeOf(field.encoding));
    }
}

// Lists grow by what each file has of them, records by their fields; other fields are taken from
// the file that sets them.
void Join(ProtoItem& whole, const ProtoItem& part) {
    const ProtoItem& defaults = part.Type().functions.defaults();
    for (const FieldType& field : part.Type().fields) {
        void* to = ValueOf(whole, field);
        const void* from = ValueOf(part, field);
        if (field.list) {
            ForEachElement(from, field, [&](const void* element) {
                CopyValue(element, field.list->append(to), field);
            });
        } else if (field.form == Form::Nullable) {
            using Id = std::optional<uint32_t>;
            if (*static_cast<const Id*>(from)) {
                *static_cast<Id*>(to) = *static_cast<const Id*>(from);
            }
        } else if (SameValue(from, ValueOf(defaults, field), field)) {
            continue;
        } else if (field.encoding == Encoding::Record && *static_cast<AnyBox*>(to)) {
            Join(*static_cast<AnyBox*>(to)->Item(), *static_cast<const AnyBox*>(from)->Item());
        } else {
            CopyValue(from, to, field);
        }
    }
}

template <class Database>
std::shared_ptr<Database> ReadSources(const fs::path& folder) {
    std::set<fs::path> files;
    for (const auto& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() == ".json") files.insert(entry.path());
    }
    auto whole = std::make_shared<Database>();
    for (const fs::path& file : files) {
        try {
            Join(*whole,
                 *TesselJson::Deserialize<Database>(ReadText(file), TesselJson::Unknown::Refuse));
        } catch (const Error& error) {
            throw Error(file.string() + ": " + error.what());
        }
    }
    return whole;
}

// The icons of the UI, which are all on one sheet.
void AddIcons(const fs::path& sheet, std::set<std::string>& ids) {
    rapidjson::Document icons;
    icons.Parse<rapidjson::kParseCommentsFlag>(ReadText(sheet).c_str());
    if (!icons.IsObject()) throw Error("The icons cannot be read.");
    for (const auto& icon : icons.GetObject()) {
        ids.insert("icons/" + std::string(icon.name.GetString()));
    }
}

// The catalogue: every prototype by its place in the folder, and the icons.
std::shared_ptr<AssetsConfig> ListAssets(const fs::path& sources) {
    const fs::path folder = sources / "prototypes";
    std::set<std::string> ids;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        ids.insert(entry.path().lexically_relative(folder).replace_extension().generic_string());
    }
    AddIcons(sources / "icons" / "icons.json", ids);
    auto catalogue = std::make_shared<AssetsConfig>();
    for (const std::string& id : ids) {
        ScenoAsset asset;
        asset.id = asset.name = id;
        catalogue->assets.emplace_back(std::move(asset));
    }
    return catalogue;
}

void Check(std::span<const std::shared_ptr<TesselDatabase>> databases) {
    bool isComplete = true;
    for (const auto& database : databases) {
        for (const std::string& fault : FindFaults(*database)) {
            std::cerr << fault << "\n";
            isComplete = false;
        }
    }
    if (!isComplete) throw Error("The game's data is not complete.");
}

void Pack(const fs::path& sources, const fs::path& target) {
    const std::shared_ptr<TesselDatabase> databases[] = {
        ListAssets(sources),
        ReadSources<LangConfig>(sources / "texts"),
        ReadSources<GameConfig>(sources / "game"),
    };
    for (const auto& database : databases) TesselRoot::Default().Register(database, true);
    Check(databases);
    for (const auto& database : databases) {
        const fs::path file = target / (std::string(database->Type().name) + ".bytes");
        WriteFileSafely(file, database->ToBytes());
    }
}

}  // namespace
}  // namespace grindle

int main(int count, char** words) {
    if (count != 3) return 2;
    try {
        grindle::Pack(words[1], words[2]);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
