/*
 * Tests the level bar through a subclass that answers from a small table of experience. The
 * fixture builds a bar with three sliders, and Shown puts its texts and fill levels into one
 * string, so that a single comparison covers all that a player would see.
 */
#include "uikit/bars/abstract_level_bar.h"

#include "uikit/prototype_fixture.h"

namespace grindle {
namespace {

// The experience that players need for each level.
constexpr int kRequired[] = {0, 100, 200, 350, 550, 800, 1100, 1500, 2000, 2600};

class TestLevelBar : public AbstractLevelBar {
  protected:
    // The table starts at level 1, so level 4 reads index 3, which is 350. Levels outside of 1 to
    // 10 give -1.
    int GetXpRequiredForLevel(int level) const override {
        return level >= 1 && level <= 10 ? kRequired[level - 1] : -1;
    }
    // Sums the table up to and with the level itself: level 3 begins at 0 + 100 + 200 = 300.
    int GetTotalXpRequiredForLevel(int level) const override {
        if (level > 10) return -1;
        int total = 0;
        for (int i = 0; i < level; ++i) total += kRequired[i];
        return total;
    }
};

class LevelBarTest : public PrototypeUiTest {
  protected:
    LevelBarTest() {
        prototypes.Register<TestLevelBar>();
        object = &Show(R"({"parts": true, "TestLevelBar": {}, "children": {"bars": {"children": {
            "main": {"Slider": {}}, "gain": {"Slider": {}}, "cap": {"Slider": {}}}}}})");
        bar = object->Get<TestLevelBar>();
    }
    // What the bars show: "Level 3|Level 4|3|50/350" and how full each one is, in hundredths.
    std::string Shown() const {
        std::string text = bar->currentLvlTxt->Text() + "|" + bar->nextLvlTxt->Text() + "|" +
                           bar->currentLvlShortTxt->Text() + "|" + bar->xpTxt->Text();
        for (const Slider* slider : bar->bars) {
            text += " " + std::to_string(std::lround(slider->Value() * 100));
        }
        return text;
    }
    SceneObject* object = nullptr;
    TestLevelBar* bar = nullptr;
};

TEST_F(LevelBarTest, TellsLevelsFromAllThatWasGathered) {
    const struct {
        int rawXp;
        const char* shown;
    } kCases[] = {
        {0, "Level 1|Level 2|1|0/100 0 0 0"},
        {350, "Level 3|Level 4|3|50/350 14 0 0"},
        {9200, "Level 9|Level 10|10| 100 0 0"},
        {99999, "Level 9|Level 10|10| 100 0 0"},
    };
    // 350 is 50 above the 300 of level 3, and 50 of 350 is 14 hundredths. 9200 is the sum of the
    // whole table, where the bar stands full between levels 9 and 10, and more changes nothing.
    for (const auto& [rawXp, shown] : kCases) {
        bar->SetRawXpOfBar(0, rawXp);
        EXPECT_EQ(Shown(), shown) << rawXp;
    }
    // Level 0 is shown as level 1.
    bar->Set(0, 10, 0);
    EXPECT_EQ(Shown(), "Level 1|Level 2|1|10/100 10 0 0");
    // There are three bars, so index 7 is refused and the main one stays.
    bar->SetMainBarIndex(7, true);
    EXPECT_EQ(bar->MainBarIndex(), 0);
}

TEST_F(LevelBarTest, OtherBarsAreDrawnWithinTheLevelOfTheMainOne) {
    bar->Set(3, 70, 0);
    bar->Set(3, 175, 1);
    bar->Set(5, 0, 2);
    // Measured by the 350 of level 3: 70 is 20 hundredths and 175 is 50. The third bar is at level
    // 5, above the main one, so it is full.
    EXPECT_EQ(Shown(), "Level 3|Level 4|3|70/350 20 50 100");
    bar->Set(2, 10, 2);
    EXPECT_EQ(Shown(), "Level 3|Level 4|3|70/350 20 50 0");
    bar->Set(4, 55, 0);
    // The main bar moves on to level 4, which leaves the others below it and empties them.
    EXPECT_EQ(Shown(), "Level 4|Level 5|4|55/550 10 0 0");
}

TEST_F(LevelBarTest, RunsThroughTheLevelsAndTheLastCallCounts) {
    bar->Set(1, 50, 0);
    bar->SetAnimated(9, 0, 0, 5);
    bar->SetAnimated(3, 35, 0, 1);
    int fullest = 0;
    for (int i = 0; i < 20; ++i) {
        Run(0.05);
        // Keeps the last step at which level 2 was shown, which proves that the bar passes through
        // it on its way from 1 to 3.
        if (bar->currentLvlShortTxt->Text() == "2") fullest = std::max(fullest, i);
    }
    EXPECT_GT(fullest, 0);
    Run(0.2);
    EXPECT_EQ(Shown(), "Level 3|Level 4|3|35/350 10 0 0");
    EXPECT_FALSE(bar->IsAnimating(0));
}

}  // namespace
}  // namespace grindle
