/*
 * Walks the prototype folder on disk and checks that Prototypes finds a prototype for every file
 * outside the sample folder, without throwing.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/prototypes/prototypes.h"
#include "foundation/platform/packed_resources.h"
#include "match/match_components.h"

namespace grindle {
namespace {

TEST(Prototypes, AllOfTheGameLoad) {
    const PackedResources resources;
    Prototypes prototypes(resources);
    RegisterMatchComponents(prototypes);
    const std::filesystem::path folder = "content/prototypes";
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (!file.is_regular_file()) continue;
        // An id is the path below the folder without its extension, as in "heroes/ranger". The
        // folder is relative, so the working directory matters.
        const auto id = std::filesystem::relative(file.path(), folder).replace_extension();
        if (*id.begin() == "sample") continue;
        EXPECT_NO_THROW(EXPECT_TRUE(prototypes.Find(id.string()))) << id;
    }
}

}  // namespace
}  // namespace grindle
