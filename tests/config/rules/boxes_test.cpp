/*
 * Checks how boxes draw prizes, drop from levels and share out cards. Chance comes in from the
 * caller, as a function or as a number, so the outcome of each draw is known beforehand.
 */
#include "config/rules/boxes.h"
#include "config/gameplay/levels.h"

#include <gtest/gtest.h>

#include "support/loaded_config.h"
#include "support/record.h"

namespace grindle {
namespace {

TEST(Boxes, DrawPrizesByWeight) {
    std::vector<GachaPrizeTemplate> prizes(4);
    prizes[0].weight = 1;
    // A negative weight counts as 0 and does not lower the total, which stays 1 + 3 = 4.
    prizes[1].weight = -5;
    prizes[3].weight = 3;
    std::vector<const GachaPrizeTemplate*> set;
    for (const auto& prize : prizes) set.push_back(&prize);
    const auto chosen = [&](int64_t drawn) {
        const auto* prize = ChooseFromWeight(
            set, [](const auto& item) { return item.weight; },
            [&](int64_t total) {
                EXPECT_EQ(total, 4);
                return drawn;
            });
        return prize - prizes.data();
    };
    EXPECT_EQ(chosen(1), 0);
    // Draws run from 1 to the total: 1 is the first prize, 2 to 4 are the last, and the two
    // between cannot be hit.
    for (const int64_t drawn : {2, 3, 4}) EXPECT_EQ(chosen(drawn), 3);
    // No weight here is above 0, so there is no prize whatever is drawn.
    set = {&prizes[1], &prizes[2]};
    EXPECT_EQ(ChooseFromWeight(
                  set, [](const auto& item) { return item.weight; }, [](int64_t) { return 1; }),
              nullptr);
}

TEST(Boxes, DropByChance) {
    GameConfig config;
    for (const char* id : {"never", "a", "b"}) {
        config.gachaBoxes.push_back(With<GachaBoxTemplate>([&](auto& box) { box.id = id; }));
    }
    config.levels = {With<LevelTemplate>([](auto& level) {
        level.id = "level";
        // The box with no chance stands first, so a roll of 0 shows that it is passed over.
        for (const auto& [id, chance] : {std::pair{"never", 0.0f}, {"a", 0.25f}, {"b", 0.25f}}) {
            level.winningGachaDrop.push_back(With<GachaBoxDropTemplate>([&](auto& drop) {
                drop.box_id = id;
                drop.chance = chance;
            }));
        }
    })};
    const LoadedConfig loaded(config);
    const auto& drops = loaded->GetLevelById("level")->winningGachaDrop;
    // Chances add up along the list: a reaches to 0.25 and b to 0.5, bounds included. Above that
    // nothing drops.
    for (const auto& [roll, id] : {std::pair{0.0f, "a"}, {0.25f, "a"}, {0.3f, "b"}, {0.5f, "b"}}) {
        EXPECT_EQ(RollGachaBoxDrop(drops, roll)->id, id) << roll;
    }
    EXPECT_EQ(RollGachaBoxDrop(drops, 0.6f), nullptr);
}

TEST(Boxes, ShareTheirCardsAmongTheRarities) {
    GachaBoxTemplate box;
    box.cardsCount = 10;
    // A count of cards is not enough; the box drops none until the division flag is set.
    EXPECT_FALSE(DropsCards(box));
    box.cardsUsingUserDivision = true;
    EXPECT_TRUE(DropsCards(box));
    const auto rarity = [](int everNCards) {
        return With<CharacterCardRarityTemplate>([&](auto& made) {
            made.gachaEverNcards = everNCards;
            made.gachaMinCardsLowBound = 2;
            made.gachaMaxCardsPercent = 0.5f;
        });
    };
    // One card in 50, with 10 cards to draw, gives 10 / 50 = 0.2.
    EXPECT_EQ(GetExpectedCards(box, rarity(50), 10), 0.2f);
    EXPECT_EQ(GetExpectedCards(box, rarity(1), 10), 10);
    // The flag doubles 0.2 to 0.4, but the common rarity is held at 10 and does not go to 20.
    box.tournamentDropChance = true;
    EXPECT_EQ(GetExpectedCards(box, rarity(50), 10), 0.4f);
    EXPECT_EQ(GetExpectedCards(box, rarity(1), 10), 10);
    // The last argument moves the size from the low bound, 2, at 0 to half of the 10 cards, 5, at
    // 1.
    EXPECT_EQ(GetCardStackSize(box, rarity(1), 0), 2);
    EXPECT_EQ(GetCardStackSize(box, rarity(1), 1), 5);
}

}  // namespace
}  // namespace grindle
