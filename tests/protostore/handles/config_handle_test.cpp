/*
 * Checks how a ConfigHandle chooses between a downloaded database, the packaged one and an empty
 * one, and what it reports on the way. The fixture supplies the places that a handle reads from: a
 * temporary data folder, packaged resources in memory and the roots. Each test puts files there,
 * lets a handle load them, and looks at the version, the log and the disk.
 */
#include "protostore/handles/config_handle.h"

#include <gtest/gtest.h>

#include "foundation/files/write_file_safely.h"
#include "protostore/assets/assets_config_handler.h"
#include "protostore/records/sample.h"
#include "support/captured_log.h"
#include "support/memory_resources.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

class SampleHandle : public ConfigHandle<SampleDb> {
  public:
    using ConfigHandle::ConfigHandle;
    // Asked during loading, so a test must set it before the first call of Data.
    bool isExpired = false;

  private:
    bool IsCacheExpired() const override { return isExpired; }
};

struct ConfigHandleTest : testing::Test, Live {
    template <class Database>
    static Bytes Made(const std::string& version) {
        Database database;
        database.version = version;
        return database.ToBytes();
    }
    void Package(const char* name, const Bytes& bytes) {
        resources.texts[name] = std::string(bytes.begin(), bytes.end());
    }
    void OnChanged() { ++changes; }
    // The first lines of what was logged, without the stack trace.
    std::string Logged() {
        const std::string text = log.Take();
        // If there is no stack trace, find gives npos and the whole text is kept.
        return text.substr(0, text.find(" \n  at"));
    }

    CapturedLog log;
    TemporaryFolder folder;
    MemoryResources resources;
    TesselRoot root, bakedRoot;
    // Declared after the roots, the resources and the folder, from which it is built, and before
    // cache, which takes its folder from it. Members are initialised in this order.
    const ConfigPlaces places{root, bakedRoot, resources, folder.Path() / "data"};
    const std::filesystem::path cache = places.dataFolder / "SampleDb.bytes";
    int changes = 0;
};

TEST_F(ConfigHandleTest, UsesTheDownloadElseThePackagedCopyElseNothing) {
    const Bytes downloaded = Made<SampleDb>("3");
    // A cache that is too old is deleted, while a damaged or empty one is passed over and stays on
    // the disk. With nothing at all the handle still gives a database, with an empty version.
    const struct {
        const char* what;
        std::optional<Bytes> cached;
        bool isExpired;
        bool isPackaged;
        const char* log;
        bool cacheStays;
    } cases[] = {
        {"downloaded", downloaded, false, true, "Loaded SampleDb -cached v3", true},
        {"too old", downloaded, true, true,
         "SampleDb: CacheExpired, gonna try delete...\nLoaded SampleDb -expired -baked v1", false},
        {"damaged", Bytes{0x0A, 9}, false, true,
         "Unexpected end of data.\nLoaded SampleDb -baked v1", true},
        {"empty file", Bytes{}, false, true, "Loaded SampleDb -baked v1", true},
        {"packaged", {}, false, true, "Loaded SampleDb -baked v1", false},
        {"nothing", {}, false, false, "Loaded SampleDb -baked v", false},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        // All cases share one folder, so a file left by the case before would decide this one.
        std::filesystem::remove(cache);
        if (test.cached) WriteFileSafely(cache, *test.cached);
        resources.texts.clear();
        if (test.isPackaged) Package("SampleDb", Made<SampleDb>("1"));

        SampleHandle handle(places);
        handle.isExpired = test.isExpired;
        handle.ConfigChanged.Add(Bind<&ConfigHandleTest::OnChanged>(this));
        changes = 0;
        const SampleDb& data = handle.Data();
        EXPECT_EQ(Logged(), test.log);
        EXPECT_EQ(changes, 1);
        // Compares addresses: the root must hold the very object that Data returns.
        EXPECT_EQ(root.GetDb(SampleDb::kType), &data);
        EXPECT_EQ(std::filesystem::exists(cache), test.cacheStays);
    }
}

TEST_F(ConfigHandleTest, KeepsWhatWasDownloaded) {
    Package("SampleDb", Made<SampleDb>("1"));
    SampleHandle handle(places);
    EXPECT_EQ(handle.Version(), "1");

    // Damaged bytes must throw and leave the version in use as it was.
    EXPECT_THROW(handle.Set(Bytes{0x0A, 9}), Error);
    EXPECT_EQ(handle.Version(), "1");

    const Bytes downloaded = Made<SampleDb>("2");
    handle.Set(downloaded);
    handle.Save(downloaded);
    EXPECT_EQ(handle.Version(), "2");
    EXPECT_EQ(handle.BakedConfig().version, "1");
    // Depends on the exact bytes that were saved, so a change in how records are written changes
    // this text, too.
    EXPECT_EQ(handle.CachedChecksum(), "edb2e310004a3d62da95d2403d174ed0");
    EXPECT_EQ(SampleHandle(places).Version(), "2");

    // Removes only the file. The handle goes on with version 2 in memory until Reload finds just
    // the packaged copy.
    handle.DeleteCached();
    EXPECT_EQ(handle.Version(), "2");
    handle.Reload();
    EXPECT_EQ(handle.Version(), "1");
}

TEST_F(ConfigHandleTest, SaysWhyItCouldNotSave) {
    WriteFileSafely(places.dataFolder, Bytes{1});  // a file where the folder should be
    SampleHandle handle(places);
    // Nothing can be created below a plain file. Save must log that and return, not throw, and no
    // checksum is there afterwards.
    handle.Save(Made<SampleDb>("2"));
    EXPECT_TRUE(log.Take().starts_with("Error saving to " + cache.string() + "\nIOException: "));
    EXPECT_EQ(handle.CachedChecksum(), "");
}

TEST_F(ConfigHandleTest, TheAssetCatalogueIsNeverKept) {
    Package("AssetsConfig", Made<AssetsConfig>("1"));
    AssetsConfigHandler handle(places);
    const Bytes downloaded = Made<AssetsConfig>("2");
    // Set takes effect in memory, but Save must not even create the data folder. A new handler
    // therefore starts from the packaged version 1.
    handle.Set(downloaded);
    handle.Save(downloaded);
    EXPECT_EQ(handle.Version(), "2");
    EXPECT_FALSE(std::filesystem::exists(places.dataFolder));
    handle.DeleteCached();
    EXPECT_EQ(AssetsConfigHandler(places).Version(), "1");
}

}  // namespace
}  // namespace grindle
