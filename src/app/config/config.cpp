/*
 * Connects the handles of four databases to two roots. When a root asks for a type of record, its
 * callback makes the matching handle load: Data() for the default root, BakedConfig() for the
 * baked one. The default root is not owned by this object, so the destructor has to take its
 * callback and types out again.
 */
#include "app/config/config.h"

#include "app/settings/device_settings.h"
#include "foundation/bytes/digest.h"
#include "foundation/platform/app_version.h"

namespace grindle {
namespace {

// Whether this is the first run of a version on the device, or the first with its data.
bool TakeUpVersion(DeviceSettings& device, const ResourceStore& resources) {
    // Missing game data is digested as empty bytes, so there is always a value to compare.
    const std::string packaged = Md5Text(resources.Read(GameConfig::kType.name).value_or(Bytes()));
    const bool isNew = device.LastConfigLoadAppVersion.Get() != kAppVersion ||
                       device.LastPackagedConfig.Get() != packaged;
    // Saved after the comparison, so the next run with the same version and data gets false.
    device.LastConfigLoadAppVersion.Set(kAppVersion);
    device.LastPackagedConfig.Set(packaged);
    return isNew;
}

}  // namespace

Config::Config(const ResourceStore& resources, std::filesystem::path dataFolder,
               DeviceSettings& device)
    : Config(resources, std::move(dataFolder), TakeUpVersion(device, resources)) {}

Config::Config(const ResourceStore& resources, std::filesystem::path dataFolder, bool isNewVersion)
    : places_{Root, BakedRoot, resources, std::move(dataFolder)},
      Game(places_, isNewVersion),
      Assets(places_),
      Lang(places_),
      News(places_) {
    // The callback marks the root as taken. Throwing here leaves the constructor unfinished, so
    // ~Config does not run and the other configuration keeps its callback.
    if (Root.LazyLoadCallback) throw Error("The program has a configuration already");
    Root.LazyLoadCallback = [this](const RecordType& type) {
        // Called for the loading alone; the result is not needed here.
        if (&type == &GameConfig::kType) Game.Data();
        if (&type == &AssetsConfig::kType) Assets.Data();
        if (&type == &LangConfig::kType) Lang.Data();
        if (&type == &NewsConfig::kType) News.Data();
    };
    Game.ConfigChanged.Add(Bind<&Config::OnGameChanged>(this));
    BakedRoot.LazyLoadCallback = [this](const RecordType& type) {
        if (&type == &GameConfig::kType) Game.BakedConfig();
        if (&type == &AssetsConfig::kType) Assets.BakedConfig();
        if (&type == &LangConfig::kType) Lang.BakedConfig();
        if (&type == &NewsConfig::kType) News.BakedConfig();
    };
}

Config::~Config() {
    Root.LazyLoadCallback = nullptr;
    for (const RecordType* type :
         {&GameConfig::kType, &AssetsConfig::kType, &LangConfig::kType, &NewsConfig::kType}) {
        Root.Unregister(*type);
    }
    Root.ReleaseReplaced();
}

void Config::ReleaseReplaced() {
    Game.ReleaseReplacedCaches();
    Root.ReleaseReplaced();
}

}  // namespace grindle
