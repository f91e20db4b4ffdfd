/*
 * Tries the static helpers of ConfigExtensions on records built by hand: tint colours, the order
 * of rarities, modified amounts and video texts. Only the amounts need a loaded config, because a
 * currency and its modifiers find each other by ids that are looked up in the cache.
 */
#include "app/config/config_extensions.h"

#include <gtest/gtest.h>

#include "config/meta/gear_levels.h"
#include "config/meta/levelling.h"
#include "config/meta/rewards.h"
#include "config/meta/shop.h"
#include "config/root/game_config.h"
#include "support/loaded_config.h"

namespace grindle {
namespace {

TEST(ConfigExtensions, NoColourIsWhite) {
    GearTemplate gear;
    EXPECT_EQ(ConfigExtensions::GetColor(gear), Colour());
    gear.skinTintColor = "FF0000";
    EXPECT_EQ(ConfigExtensions::GetColor(gear), Colour(1, 0, 0));
}

TEST(ConfigExtensions, AMissingRarityIsNeverComparable) {
    GearRarityTemplate common;
    GearRarityTemplate rare;
    rare.order = 1;
    EXPECT_TRUE(ConfigExtensions::IsSameOrLess(&common, &rare));
    EXPECT_TRUE(ConfigExtensions::BetterThan(rare, &common));
    EXPECT_FALSE(ConfigExtensions::BetterThan(rare, nullptr));
    EXPECT_FALSE(ConfigExtensions::IsSameOrLess(nullptr, &rare));
    // A null gives false even against another null, so two missing rarities do not count as the
    // same.
    EXPECT_FALSE(ConfigExtensions::IsSameAs(nullptr, nullptr));
}

TEST(ConfigExtensions, AmountsFollowTheModifiersOfTheirCurrency) {
    GameConfig made;
    made.modifierTags.emplace_back(ValueModifierTag());
    made.modifierTags[0]->id = 7;
    made.currencies.emplace_back(CurrencyTemplate());
    made.currencies[0]->id = 3;
    made.currencies[0]->idLabel = "gold";
    // The link is the tag: gold is currency 3 and names tag 7, which the modifier below names as
    // well.
    made.currencies[0]->modTag_id = 7;
    const LoadedConfig config(made);
    ValueModifier more;
    more.SetRoot(const_cast<LoadedConfig&>(config).Root());
    more.tag_id = 7;
    // Counted in thousandths: 1500 is a factor of 1.5, so 10 becomes 15 and 3 becomes 4.5.
    more.multiply3dp = 1500;
    ValueModifiers modifiers;
    modifiers.AddOwned(more);
    const auto modified = [&](auto currency, int amount) {
        return ConfigExtensions::GetModifiedCurrency(modifiers, config.Cache(), currency, amount);
    };
    EXPECT_EQ(modified(std::string_view("gold"), 10), 15);
    EXPECT_EQ(modified(std::optional<uint32_t>(3), 3), 4) << "4.5 goes to the even number";
    // A label that no currency has, or an id that is not set, leaves the amount as it was.
    EXPECT_EQ(modified(std::string_view("tin"), 10), 10);
    EXPECT_EQ(modified(std::optional<uint32_t>(), 10), 10);
}

TEST(ConfigExtensions, AVideoSaysWhatItPays) {
    VideoAdTemplate video;
    video.description = "Watch for [amount]!";
    // Without a reward there is no amount to fill in, and the whole text is left out rather than
    // shown with its placeholder.
    EXPECT_EQ(ConfigExtensions::DescriptionFormatted(&video), "");
    video.reward.Make().amount = 20;
    EXPECT_EQ(ConfigExtensions::DescriptionFormatted(&video), "Watch for 20!");
}

}  // namespace
}  // namespace grindle
