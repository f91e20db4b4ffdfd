#include "match/controls/buttons_control_ui.h"

#include "config/gameplay/gear.h"
#include "match/controls/controls_fixture.h"

namespace grindle {
namespace {

using enum WeaponTypeAssignment;

TEST_F(ControlsTest, ThereAreButtonsForWhatTheHeroCanDo) {
    AddButton("fire", 0.5f, 1).tap = Primary;
    AddButton("third", 0.5f, 1).tap = Tertiary;  // which the hero has not
    AddButton("nowhere", 0.5f, 1).tap = Primary;
    content.config.btnControlPositions.pop_back();
    AddButton("ultimate", 1, 1);  // only a place
    content.Gear().ultimate.emplace_back(EntityUltimateConfig());
    Start();
    std::string shown;
    for (const ButtonControlItem* button : panel->Buttons()) {
        shown += std::string(NameOf(button->PrimaryWeapon())) + (button->TrackPlayer ? "* " : " ");
    }
    // A stick to walk with, and the ultimate twice: on the hero and on a button.
    EXPECT_EQ(shown, "None Primary StartUltimate* StartUltimate ");
}

TEST_F(ControlsTest, AHeroMayHaveAStickOfHisOwn) {
    AddButton("walk", 0.5f, 1).movement = true;
    Start();
    EXPECT_EQ(panel->Buttons().size(), 1u);
}

// A drag is the same way over the ground wherever it begins, however the camera looks at that.
TEST_F(ControlsTest, AnEqualDragIsAnEqualWayAnywhereOnTheScreen) {
    Start();
    engine.stage.MainCamera()->Object().transform.SetPose({0, 30, -20}, FromEuler({55, 30, 0}));
    const auto low = panel->GetWorldVectorFromScreenPositions({100, 50}, {160, 90});
    const auto high = panel->GetWorldVectorFromScreenPositions({900, 600}, {960, 640});
    ASSERT_TRUE(low && high);
    EXPECT_EQ(*low, *high);
    EXPECT_GT(glm::length(*low), 1);
}

TEST_F(ControlsTest, TellsWhenLettingGoWouldKeepTheShot) {
    AddButton("aimed", 0.5f, 1).release = Primary;
    Start();
    const auto isTold = [&] { return panel->cancelShoot->Active(); };
    Down(0, {900, 300});
    EXPECT_FALSE(isTold());
    Move(0, {980, 300});
    EXPECT_FALSE(isTold());
    Move(0, {902, 300});
    EXPECT_TRUE(isTold());
    Up(0, {902, 300});
    EXPECT_FALSE(isTold());
}

TEST_F(ControlsTest, EndWithTheHero) {
    Start();
    const Weak<ButtonsControlUI> buttons = panel;
    match->RunWith([](TestClient& client) { client.HeroOf(1).SetHealth(FixedNumber::Zero); });
    Run(0.1);
    EXPECT_FALSE(buttons);
}

}  // namespace
}  // namespace grindle
