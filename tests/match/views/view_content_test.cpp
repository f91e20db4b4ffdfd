/*
 * Asks ViewContent for every prototype file outside the sample folder. Get must not throw; what it
 * returns is not looked at.
 */
#include "match/views/view_content.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "foundation/platform/packed_resources.h"

namespace grindle {
namespace {

TEST(ViewContent, EveryPrototypeOfTheGameLoads) {
    const PackedResources resources;
    ViewContent content(resources);
    const std::filesystem::path folder = "content/prototypes";
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (!file.is_regular_file()) continue;
        const auto id = std::filesystem::relative(file.path(), folder).replace_extension();
        // The first part of the path decides, so a folder named sample deeper down is still
        // loaded.
        if (*id.begin() == "sample") continue;
        EXPECT_NO_THROW(content.Get(id.string())) << id;
    }
}

}  // namespace
}  // namespace grindle
