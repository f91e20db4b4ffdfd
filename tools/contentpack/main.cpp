// Packs the game's data: contentpack SOURCES TARGET. The sources are databases in JSON, each cut
// into files by subject. Whatever would break a match or a menu stops the build, with its place.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <set>

#include "config/root/game_config.h"
#include "config/root/lang_config.h"
#include "protostore/assets/assets.h"
#include "protostore/json/tessel_json.h"
#include "protostore/records/field_access.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

std::string ReadText(const fs::path& file) {
    std::ifstream input(file);
    return {std::istreambuf_iterator<char>(input), {}};
}

// Lists grow by what each file has of them, other fields are taken from the file that sets them.
void Join(ProtoItem& whole, const ProtoItem& part) {
    const ProtoItem& defaults = part.Type().functions.defaults();
    for (const FieldType& field : part.Type().fields) {
        void* to = ValueOf(whole, field);
        const void* from = ValueOf(part, field);
        if (field.list) {
            ForEachElement(from, field, [&](const void* element) {
                *static_cast<AnyBox*>(field.list->append(to)) =
                    *static_cast<const AnyBox*>(element);
            });
        } else if (SameValue(from, ValueOf(defaults, field), field)) {
            continue;
        } else if (field.encoding == Encoding::Record) {
            *static_cast<AnyBox*>(to) = *static_cast<const AnyBox*>(from);
        } else if (field.encoding == Encoding::String) {
            *static_cast<std::string*>(to) = *static_cast<const std::string*>(from);
        }
    }
}

template <class Database>
std::shared_ptr<Database> ReadDatabase(const fs::path& folder) {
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

std::string IdOf(const ProtoItem& item) {
    const FieldType* id = item.Type().id;
    if (!id && item.Type().base) id = item.Type().base->id;
    if (!id) return std::string(item.Type().name);
    const void* value = ValueOf(item, *id);
    return std::string(item.Type().name) + " " +
           (id->encoding == Encoding::String ? *static_cast<const std::string*>(value)
                                             : std::to_string(Load<uint32_t>(value)));
}

// Every id must name a record, in the record itself and in all within it.
class Checker {
  public:
    void Check(const ProtoItem& item, const std::string& place) {
        for (const RecordType* type = &item.Type(); type; type = type->base) {
            for (const FieldType& field : type->fields) CheckField(item, field, place);
        }
    }
    int Problems() const { return problems_; }

  private:
    static bool IsSet(const FieldType& field, const void* id) {
        if (field.form == Form::Nullable) {
            return static_cast<const std::optional<uint32_t>*>(id)->has_value();
        }
        return field.list || !static_cast<const std::string*>(id)->empty();
    }

    void CheckField(const ProtoItem& item, const FieldType& field, const std::string& place) {
        if (field.resolves && IsSet(field, ValueOf(item, field)) && !field.resolves(item)) {
            Report(place + "." + std::string(field.name) + " names a record that is not there");
        }
        if (field.encoding != Encoding::Record) return;
        const void* value = ValueOf(item, field);
        if (!field.list) return CheckNested(value, place + "." + std::string(field.name));
        std::set<std::string> ids;
        ForEachElement(value, field, [&](const void* element) {
            const ProtoItem* record = static_cast<const AnyBox*>(element)->Item();
            const std::string id = record ? IdOf(*record) : "null";
            if (record && place.empty() && !ids.insert(id).second) {
                Report(id + " is there twice");
            }
            CheckNested(element, place.empty() ? id : place + "." + std::string(field.name));
        });
    }
    void CheckNested(const void* box, const std::string& place) {
        if (const ProtoItem* record = static_cast<const AnyBox*>(box)->Item()) {
            Check(*record, place);
        }
    }
    void Report(const std::string& problem) {
        std::cerr << problem << "\n";
        ++problems_;
    }
    int problems_ = 0;
};

// The catalogue: every prototype, by its place in the folder.
std::shared_ptr<AssetsConfig> ListAssets(const fs::path& folder) {
    std::set<std::string> ids;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        ids.insert(entry.path().lexically_relative(folder).replace_extension().generic_string());
    }
    auto catalogue = std::make_shared<AssetsConfig>();
    for (const std::string& id : ids) {
        ScenoAsset asset;
        asset.id = asset.name = id;
        catalogue->assets.emplace_back(std::move(asset));
    }
    return catalogue;
}

void Write(const ProtoItem& database, const fs::path& file) {
    const Bytes bytes = database.ToBytes();
    std::ofstream output(file, std::ios::binary);
    output.write(reinterpret_cast<const char*>(bytes.data()),
                 static_cast<std::streamsize>(bytes.size()));
    if (!output.flush()) throw Error("Cannot write " + file.string());
}

void Pack(const fs::path& sources, const fs::path& target) {
    const auto game = ReadDatabase<GameConfig>(sources / "game");
    const auto texts = ReadDatabase<LangConfig>(sources / "texts");
    const auto assets = ListAssets(sources / "prototypes");
    TesselRoot& root = TesselRoot::Default();
    root.Register(assets, true);
    root.Register(texts, true);
    root.Register(game, true);
    Checker checker;
    checker.Check(*game, "");
    checker.Check(*texts, "");
    if (checker.Problems() > 0) throw Error("The game's data is not complete.");
    fs::create_directories(target);
    Write(*game, target / "game.db");
    Write(*texts, target / "texts.db");
    Write(*assets, target / "assets.db");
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
