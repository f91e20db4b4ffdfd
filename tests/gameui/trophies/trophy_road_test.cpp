#include "gameui/trophies/trophy_road.h"
#include "config/ui/common.h"
#include "config/ui/menu.h"

#include "config/meta/arenas.h"
#include "gameui/support/game_ui_test.h"
#include "gameui/trophies/divisions_dialog.h"
#include "gameui/trophies/trophies_changed_dialog.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/support/test_session.h"

namespace grindle {
namespace {

TEST(TrophyRoadTest, TrophiesLieOnTheirSections) {
    const TrophyRoad road{{{0, 700, true}, {700, 1900, true}, {1900, 3200, false}}, 300, 20, 40};
    const struct {
        float trophies, position;
    } kCases[] = {{0, 40}, {350, 190}, {700, 340}, {1300, 510}, {1900, 660}, {5000, 980}};
    for (const auto& [trophies, position] : kCases) {
        EXPECT_EQ(road.PositionOf(trophies), position) << trophies;
        if (trophies < 3200) {
            EXPECT_NEAR(road.TrophiesAt(position), trophies, 0.01) << position;
        }
    }
    EXPECT_EQ(road.Length(), 1020);
    EXPECT_EQ(road.FittingWidth(road.Length()), 300);
    // A last tier without divisions above it has no width in trophies.
    const TrophyRoad flat{{{0, 400, true}, {400, 400, false}}, 300, 20, 40};
    EXPECT_EQ(flat.PositionOf(1200), 360);
    EXPECT_EQ(TrophyRoad{}.PositionOf(100), 0);
}

TEST(TrophyRoadTest, SegmentsRememberWhatWasPassedInSight) {
    using enum DivisionSegmentState;
    const struct {
        std::optional<DivisionSegmentState> now;
        int from, to, before, after;
        DivisionSegmentState wanted;
    } kCases[] = {
        {{}, 400, 600, -1, 400, Current},         {{}, 0, 400, -1, 400, Current},
        {{}, 0, 400, -1, 550, Unlocked},          {{}, 600, 1000, -1, 550, Locked},
        {Locked, 400, 600, 380, 420, JustPassed}, {JustPassed, 400, 600, 420, 700, JustPassed},
        {JustPassed, 400, 600, 420, 380, Locked},
    };
    for (const auto& [now, from, to, before, after, wanted] : kCases) {
        EXPECT_EQ(GetSegmentState(now, from, to, before, after), wanted) << before << " " << after;
    }
}

TEST(TrophyRoadTest, TheStripRunsFromMiddleToMiddle) {
    const int minTrophies[] = {0, 200, 400};
    const struct {
        int trophies;
        size_t reached;
        float offset;
    } kCases[] = {{-5, 0, 0},    {0, 1, 100},   {100, 1, 200},
                  {250, 2, 350}, {400, 3, 600}, {9999, 3, 600}};
    for (const auto& [trophies, reached, offset] : kCases) {
        const PlaceOnStrip place = GetPlaceOnStrip(minTrophies, 200, trophies);
        EXPECT_EQ(place.reached, reached) << trophies;
        EXPECT_EQ(place.offset, offset) << trophies;
    }
}

class DivisionsDialogTest : public GameUiTest {
  protected:
    DivisionsDialogTest() : session(data.Game.Data()) {
        session.Start();
        scope->Install([&] { scope->BindInstance(session.User()); });
    }
    DivisionsDialog& Open() {
        return *ui->AddDialogPrototypeFromAsset<DivisionsDialog>(
            data.Game.Data().uiFrontEnd->dialogs->divisionsDialog());
    }
    static std::vector<DivisionSegmentsBar*> SectionsOf(const DivisionsDialog& dialog) {
        std::vector<DivisionSegmentsBar*> sections;
        dialog.Object().FindAll(sections);
        std::ranges::sort(sections, {}, [](auto* each) { return each->Section().minTrophies; });
        return sections;
    }

    TestSession session;
};

TEST_F(DivisionsDialogTest, AfterAMatchTheRoadIsShownToItsEnd) {
    DivisionsDialog& dialog = Open();
    const TaskletPtr showing = dialog.PopulateAnimated(650, 720);
    Run(0.3);
    const std::vector<DivisionSegmentsBar*> sections = SectionsOf(dialog);
    const auto next = std::ranges::find_if(
        sections, [](const auto* section) { return section->Section().minTrophies > 650; });
    ASSERT_NE(next, sections.end());
    EXPECT_EQ((*next)->stateUi->State(), DivisionSegmentState::Locked);
    dialog.CloseFromBackground();
    ui->ShowDialog("Message", "in front", "OK");
    Run(6);
    EXPECT_TRUE(showing->Finished());
    EXPECT_EQ((*next)->stateUi->State(), DivisionSegmentState::JustPassed);
    EXPECT_EQ(dialog.currentTrophiesTxt->Text(), "720");
    EXPECT_FALSE(dialog.IsClosed()) << "that is up to its caller";
    EXPECT_THROW(dialog.PopulateStatic(1), Error);
}

// Between two marks there is nothing to see.
TEST_F(DivisionsDialogTest, ATierFitsIntoAPhoneThatIsHeldUpright) {
    engine.stage.screen.size = {720, 1560};
    Run(0.1);
    DivisionsDialog& dialog = Open();
    dialog.PopulateAnimated(650, 680);
    Run(0.7);
    const float width = SectionsOf(dialog)[0]->Object().Get<UiRect>()->Size().x;
    EXPECT_LT(width, dialog.scrollView->Viewport().Size().x);
    EXPECT_GT(width, dialog.minSectionWidth);
}

// A margin lets him keep a division that he has too few trophies for.
TEST_F(DivisionsDialogTest, ADivisionThatIsKeptIsNotLocked) {
    for (const int trophies : {160, 130}) session.Profile().Monies.SetTrophies(trophies);
    ASSERT_EQ(session.Profile().Arenas.TrophiesDivision()->minTrophies, 150);
    DivisionsDialog& dialog = Open();
    dialog.PopulateStatic(130);
    Run(0.3);
    EXPECT_EQ(SectionsOf(dialog)[0]->stateUi->State(), DivisionSegmentState::Unlocked);
    EXPECT_EQ(SectionsOf(dialog)[1]->stateUi->State(), DivisionSegmentState::Current);
    EXPECT_EQ(dialog.currentTrophiesTxt->Text(), "130");
}

TEST_F(DivisionsDialogTest, ThePlayerLooksAroundAndZooms) {
    DivisionsDialog& dialog = Open();
    dialog.PopulateStatic(300);
    Run(0.3);
    const auto width = [&] { return SectionsOf(dialog)[0]->Object().Get<UiRect>()->Size().x; };
    const auto expectWholeRoad = [&] {
        EXPECT_NEAR(dialog.container->Size().x, dialog.scrollView->Viewport().Size().x, 1);
    };
    const float whole = width();
    expectWholeRoad();
    engine.stage.screen.dpi = 100;
    const auto point = [&](WindowEvent::Kind kind, float y) {
        engine.input.incoming = {{.kind = kind, .position = {600, y}}};
        engine.RunFrame(0.02);
    };
    point(WindowEvent::Kind::PointerDown, 300);
    point(WindowEvent::Kind::PointerMove, 350);
    EXPECT_NEAR(width() - whole, dialog.pinchZoomSpeed / 2, 1);
    point(WindowEvent::Kind::PointerMove, 100);
    EXPECT_EQ(width(), whole);
    engine.stage.screen.size = {1600, 600};
    Run(0.3);
    EXPECT_GT(width(), whole);
    expectWholeRoad();
    dialog.CloseFromBackground();
    EXPECT_TRUE(dialog.IsClosed());
}

}  // namespace
}  // namespace grindle
