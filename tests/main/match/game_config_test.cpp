#include "config/root/game_config.h"

#include <gtest/gtest.h>

#include "foundation/platform/packed_resources.h"

namespace grindle {
namespace {

TEST(GameConfig, IsWrittenAsItWasRead) {
    const PackedResources resources;
    const auto bytes = resources.Read("GameConfig");
    ASSERT_TRUE(bytes);
    EXPECT_EQ(FromBytes<GameConfig>(*bytes)->ToBytes(), bytes);
}

}  // namespace
}  // namespace grindle
