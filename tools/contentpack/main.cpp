// Packs the game's data: contentpack SOURCES TARGET. The sources are databases in JSON, each cut
// into files by subject. Whatever would break a match or a menu stops the build, with its place.
#include <rapidjson/document.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>
#include <set>

#include "config/root/game_config.h"
#include "config/root/lang_config.h"
#include "config/rules/economy_faults.h"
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

// Which file a record stands in, by its name as faults give it.
using Places = std::map<std::string, fs::path, std::less<>>;

template <class Database>
std::shared_ptr<Database> ReadSources(const fs::path& folder, Places& places) {
    std::set<fs::path> files;
    for (const auto& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() == ".json") files.insert(entry.path());
    }
    auto whole = std::make_shared<Database>();
    for (const fs::path& file : files) {
        try {
            const auto part =
                TesselJson::Deserialize<Database>(ReadText(file), TesselJson::Unknown::Refuse);
            ForEachRecord(*part, [&](const std::string& place, const ProtoItem&) {
                places.emplace(place, file);
            });
            Join(*whole, *part);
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

void Check(std::span<const std::shared_ptr<TesselDatabase>> databases, const Places& places) {
    std::vector<std::string> faults;
    const auto add = [&](std::vector<std::string> found) {
        std::ranges::move(found, std::back_inserter(faults));
    };
    for (const auto& database : databases) {
        add(FindFaults(*database));
        if (const auto* game = As<GameConfig>(database.get())) add(FindEconomyFaults(*game));
    }
    for (const std::string& fault : faults) {
        // The longest name that the text begins with; sections may stand in several files.
        auto file = places.upper_bound(fault);
        while (file != places.begin() && !fault.starts_with((--file)->first)) continue;
        const bool isKnown = file != places.end() && fault.starts_with(file->first);
        std::cerr << (isKnown ? file->second.string() + ": " : "") << fault << "\n";
    }
    if (!faults.empty()) throw Error("The game's data is not complete.");
}

void Pack(const fs::path& sources, const fs::path& target) {
    Places places;
    const std::shared_ptr<TesselDatabase> databases[] = {
        ListAssets(sources),
        ReadSources<LangConfig>(sources / "texts", places),
        ReadSources<GameConfig>(sources / "game", places),
    };
    for (const auto& database : databases) TesselRoot::Default().Register(database, true);
    Check(databases, places);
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
