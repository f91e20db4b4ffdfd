/*
 * Writes packs into a temporary folder and reads them back, checking that a key finds exactly its
 * bytes, an unknown key finds nothing and a malformed file is refused on construction.
 */
#include "foundation/platform/packed_resources.h"

#include <gtest/gtest.h>

#include "foundation/files/write_file_safely.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

using Bytes = std::vector<uint8_t>;

TEST(PackedResourcesTest, FindsExactKeysOnly) {
    const TemporaryFolder folder;
    const auto file = folder / "pack";
    // The first entry has a space in its key and two newlines in its content, the same marks that
    // separate the parts of the index and end it.
    WriteFileSafely(file, PackResources({{"Managed/a b", {1, '\n', '\n', 2}},
                                         {"Managed/empty", {}},
                                         {"saves/sav2", {3}}}));
    const PackedResources resources(file);
    EXPECT_EQ(resources.Read("Managed/a b"), (Bytes{1, '\n', '\n', 2}));
    // An empty entry is found and empty, unlike a missing key, which gives nullopt.
    EXPECT_EQ(resources.Read("Managed/empty"), Bytes{});
    EXPECT_EQ(resources.Read("saves/sav2"), Bytes{3});
    for (const char* key : {"", "a b", "Managed/../saves/sav2", "saves/", "pack"}) {
        EXPECT_EQ(resources.Read(key), std::nullopt) << key;
    }
    WriteFileSafely(file, PackResources({}));
    EXPECT_EQ(PackedResources(file).Read(""), std::nullopt);
}

TEST(PackedResourcesTest, RefusesDamagedFiles) {
    const TemporaryFolder folder;
    const auto file = folder / "pack";
    EXPECT_THROW(PackedResources{file}, Error);
    // In turn: no index at all, no blank line after it, fewer bytes than promised, a size that is
    // no number, a line without a key, and a negative size.
    for (const std::string_view damaged :
         {"", "3 a\n", "3 a\n\nxy", "x a\n\n", "3\n\nxyz", "-1 a\n\n"}) {
        WriteFileSafely(file, {reinterpret_cast<const uint8_t*>(damaged.data()), damaged.size()});
        EXPECT_THROW(PackedResources{file}, Error) << damaged;
    }
}

}  // namespace
}  // namespace grindle
