#include "engine/sample/sample_content.h"

#include <gtest/gtest.h>

#include "foundation/platform/packed_resources.h"

namespace grindle {
namespace {

TEST(SampleContent, TheSampleLoads) {
    const PackedResources resources;
    SampleContent content(resources);
    EXPECT_NO_THROW(content.Find("sample/scene"));
}

}  // namespace
}  // namespace grindle
