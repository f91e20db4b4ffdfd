// Packs the game's data: contentpack SOURCES TARGET. The sources are databases in JSON, each cut
// into files by subject. Whatever would break a match or a menu stops the build, with its place.
#include <filesystem>
#include <iostream>
#include <set>

#include "checks.h"
#include "config/root/game_config.h"
#include "config/root/lang_config.h"
#include "config/rules/economy_faults.h"
#include "config/rules/hero_faults.h"
#include "config/rules/script_faults.h"
#include "config/social/news.h"
#include "foundation/bytes/digest.h"
#include "foundation/files/write_file_safely.h"
#include "json_file.h"
#include "protostore/assets/assets.h"
#include "protostore/records/record_walk.h"
#include "prototype_faults.h"
#include "sources.h"
#include "tournament_rounds.h"

namespace grindle {
namespace {

namespace fs = std::filesystem;

// Adds to what the set already holds, so several files can fill one set. The value must be an
// object, as GetObject demands.
void AddKeys(const rapidjson::Value& object, std::set<std::string>& keys) {
    for (const auto& member : object.GetObject()) keys.insert(member.name.GetString());
}

// The icons' names are the keys of this file; ListAssets and the check of prototypes both use
// them.
std::set<std::string> ListIcons(const fs::path& sources) {
    std::set<std::string> icons;
    AddKeys(ReadJson(sources / "icons" / "icons.json"), icons);
    return icons;
}

std::set<std::string> ListTexts(const LangConfig& lang) {
    std::set<std::string> texts;
    for (const auto& text : lang.translations) texts.insert(text->id);
    return texts;
}

// The catalogue: every prototype by its place in the folder, and the icons, all on one sheet.
std::shared_ptr<AssetsConfig> ListAssets(const fs::path& sources) {
    const fs::path folder = sources / "prototypes";
    // A set sorts the ids and drops doubles, so the catalogue does not depend on the order in
    // which the folder is read.
    std::set<std::string> ids;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        // The file heroes/knight.json becomes "heroes/knight", with forward slashes on each
        // platform.
        ids.insert(entry.path().lexically_relative(folder).replace_extension().generic_string());
    }
    // Icons share the catalogue with the prototypes, and the prefix marks them: "coin" becomes
    // "icons/coin".
    for (const std::string& icon : ListIcons(sources)) ids.insert("icons/" + icon);
    auto catalogue = std::make_shared<AssetsConfig>();
    for (const std::string& id : ids) {
        ScenoAsset asset;
        asset.id = asset.name = id;
        catalogue->assets.emplace_back(std::move(asset));
    }
    return catalogue;
}

Names ReadNames(const fs::path& sources) {
    Names names;
    const rapidjson::Document sounds = ReadJson(sources / "sounds" / "sounds.json");
    // The keys at the top are the sounds themselves. Two of them, "Music" and "vo-announcer", must
    // be there with their items, as RapidJSON asserts that a member asked for in this way exists.
    AddKeys(sounds, names.sounds);
    AddKeys(sounds["Music"]["items"], names.music);
    AddKeys(sounds["vo-announcer"]["items"], names.announcements);
    // Parts and models come from the prototypes alone; the folder of animations adds only
    // triggers.
    names.parts = ListParts(sources / "prototypes");
    names.models = ListModels(sources / "prototypes");
    for (const auto& entry : fs::directory_iterator(sources / "animations")) {
        const rapidjson::Document animations = ReadJson(entry.path());
        // An animation file may do without parameters, but has to be an object.
        if (animations.HasMember("parameters")) AddKeys(animations["parameters"], names.triggers);
    }
    return names;
}

void Pack(const fs::path& sources, const fs::path& target) {
    Sources texts(sources / "texts");
    Sources game(sources / "game");
    Sources news(sources / "news");
    const auto lang = texts.Read<LangConfig>();
    const auto config = game.Read<GameConfig>();
    const auto stories = news.Read<NewsConfig>();
    // The array shares its databases with the pointers above, so the version set on config further
    // down is also in what gets written.
    const std::shared_ptr<TesselDatabase> databases[] = {ListAssets(sources), lang, config,
                                                         stories};
    // All four are registered before the first check runs.
    for (const auto& database : databases) TesselRoot::Default().Register(database, true);

    bool isComplete = true;
    // Prints all faults of one check, each with its source file, and only notes that there were
    // some. So one run shows everything there is to mend.
    const auto report = [&](const Sources& from, const std::vector<std::string>& faults) {
        for (const std::string& fault : faults) std::cerr << from.WithFile(fault) << "\n";
        isComplete &= faults.empty();
    };
    const Names names = ReadNames(sources);
    for (const char* folder : {"prototypes", "animations"}) {
        // Both folders are held against the same names: a bone in an animation must be a part of
        // some prototype. Places are relative to the folder, so its name is put in front.
        for (const std::string& fault : FindPrototypeFaults(
                 sources / folder, {ListTexts(*lang), ListIcons(sources), names.parts})) {
            std::cerr << folder << "/" << fault << "\n";
            isComplete = false;
        }
    }
    report(texts, FindFaults(*lang));
    report(texts, FindTextFaults(*lang));
    report(game, FindFaults(*config));
    report(game, FindLostThings(*config));
    report(game, FindEconomyFaults(*config));
    report(game, FindHeroFaults(*config));
    report(game, FindScriptFaults(*config));
    report(game, FindGameFaults(*config, names));
    report(news, FindFaults(*stories));
    report(news, FindNewsFaults(*stories));
    // Nothing has been written up to here, so faulty data leaves the earlier files in the target
    // as they were.
    if (!isComplete) throw Error("The game's data is not complete.");

    // This comes before the digest, so that whatever it changes in the config counts in the
    // version. The digest is taken while the version is still without it: "1.2" becomes "1.2-" and
    // six characters.
    WriteTournamentRounds(*config);
    // The version ends with a digest, as only those meet in a match who play by the same data.
    config->version += "-" + Md5Text(config->ToBytes()).substr(0, 6);
    for (const auto& database : databases) {
        // Each file is named after the type of its database.
        const fs::path file = target / (std::string(database->Type().name) + ".bytes");
        WriteFileSafely(file, database->ToBytes());
    }
}

}  // namespace
}  // namespace grindle

// Gives 2 for a wrong number of words, 1 when packing throws, and 0 when all files are written.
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
