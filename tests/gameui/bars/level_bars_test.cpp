/*
 * Builds level bars from small JSON prototypes and checks what they show for given progress. Each
 * test makes its bar through the fixture, sets values and reads the texts or the marker back. The
 * hero and the divisions come from the loaded config.
 */
#include "gameui/bars/level_bars.h"
#include "config/meta/arenas.h"

#include "config/gameplay/entities.h"
#include "config/root/game_config.h"
#include "gameui/support/game_ui_test.h"

namespace grindle {
namespace {

class GameBarsTest : public GameUiTest {
  protected:
    template <class T>
    T& Make(const std::string& name) {
        // The name is prototype id and component key at once, so it must be the class name of T.
        Add(name, R"({"parts": true, ")" + name + R"(": {}, "children": {"bars": {"children": {
            "main": {"Slider": {}}, "cap": {"Slider": {}}}}}})");
        return *engine.Instantiate(*prototypes.Find(name), &top, scope.get()).Get<T>();
    }
    GameConfigHandle& config = data.Game;
};

TEST_F(GameBarsTest, AHeroIsMarkedWhenHeHasReachedHisCap) {
    auto& bar = Make<HeroLevelBar>("HeroLevelBar");
    // Without a Hero the bar cannot be set.
    EXPECT_THROW(bar.Set({1, 0}, {1, 0}), Error);
    bar.Hero = config.Cache().CharacterEntitiesSorted.front();
    const struct {
        LevelAndXp current;
        bool marked;
    } kCases[] = {{{5, 100}, true}, {{5, 99}, false}, {{6, 0}, true}, {{4, 500}, false}};
    // Level counts before XP: 6 with 0 is past the cap of 5 with 100, 4 with 500 is not.
    for (const auto& [current, marked] : kCases) {
        bar.Set(current, {5, 100});
        EXPECT_EQ(bar.reachedCapGO->Active(), marked) << current.Level << " " << current.Xp;
    }
    EXPECT_TRUE(bar.xpTxt->Text().ends_with(" XP")) << bar.xpTxt->Text();
}

TEST_F(GameBarsTest, TrophiesAreShownByTheirDivision) {
    auto& bar = Make<DivisionLevelBar>("DivisionLevelBar");
    const auto& divisions = config.Cache().SortedTrophyDivisions;
    bar.SetRawXpOfBar(0, divisions[1]->minTrophies + 1);
    EXPECT_EQ(bar.currentLvlTxt->Text(), divisions[1]->name);
    EXPECT_EQ(bar.nextLvlTxt->Text(), divisions[2]->name);
    // Beyond the last division no next one is left to name.
    bar.SetRawXpOfBar(0, 1000000);
    EXPECT_EQ(bar.currentLvlTxt->Text(), divisions.back()->name);
    EXPECT_EQ(bar.nextLvlTxt->Text(), "");
}

}  // namespace
}  // namespace grindle
