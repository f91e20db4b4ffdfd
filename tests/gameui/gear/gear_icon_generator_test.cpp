/*
 * Asks the generator for weapon icons and checks that it makes them one at a time. With a painter
 * an order waits in the stage until the test finishes it by hand through done; without one an icon
 * only takes up its frame.
 */
#include "gameui/gear/gear_icon_generator.h"

#include "engine/render/stage/stage_components.h"
#include "gameui/support/game_ui_test.h"

namespace grindle {
namespace {

class GearIconGeneratorTest : public GameUiTest {
  protected:
    GearIconGeneratorTest() { RegisterStageComponents(prototypes); }
    std::shared_ptr<const Texture> Ask(size_t card) {
        return icons.GetWeaponTexture(*cards[card], 64, 64);
    }

    GearIconGenerator& icons = scope->Get<GearIconGenerator>();
    const List<Box<CharacterCardTemplate>>& cards =
        scope->Get<GameConfigHandle>().Data().characterCards;
};

TEST_F(GearIconGeneratorTest, TakesOnePictureAfterTheOther) {
    engine.stage.hasPainter = true;
    std::vector<Stage::Picture>& ordered = engine.stage.ordered;
    const auto first = Ask(0);
    auto second = Ask(1);
    const auto third = Ask(2);
    Run(0.2);
    ASSERT_EQ(ordered.size(), 1u);
    EXPECT_EQ(ordered[0].into, first);
    EXPECT_FALSE(icons.CanGetImageThisFrame());

    // The texture is released while it waits, so the third is drawn next instead.
    second = nullptr;  // nobody shows it any more
    // The list is emptied before done runs, as the next order may land in it.
    std::exchange(ordered, {})[0].done();
    Run(0.2);
    ASSERT_EQ(ordered.size(), 1u);
    EXPECT_EQ(ordered[0].into, third);
    std::exchange(ordered, {})[0].done();
    EXPECT_TRUE(icons.CanGetImageThisFrame());
}

TEST_F(GearIconGeneratorTest, WithoutAWindowItIsReadyAtOnce) {
    const auto icon = Ask(0);
    EXPECT_FALSE(icons.CanGetImageThisFrame()) << "one in each frame";
    Run(0.2);
    EXPECT_TRUE(icons.CanGetImageThisFrame());
    EXPECT_THROW(icons.GetWeaponTexture(*cards[0], 0, 10), Error);
}

}  // namespace
}  // namespace grindle
