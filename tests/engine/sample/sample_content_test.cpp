#include "engine/sample/sample_content.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "foundation/platform/packed_resources.h"

namespace grindle {
namespace {

TEST(SampleContent, EveryPrototypeLoads) {
    const PackedResources resources;
    SampleContent content(resources);
    const std::filesystem::path folder = "content/prototypes";
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (!file.is_regular_file()) continue;
        const auto id = std::filesystem::relative(file.path(), folder).replace_extension();
        EXPECT_NO_THROW(content.Find(id.string())) << id;
    }
}

}  // namespace
}  // namespace grindle
