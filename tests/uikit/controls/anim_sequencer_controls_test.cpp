/*
 * Tests buttons and toggles whose states are animation sequences. Make writes a prototype into the
 * resources in memory, with two children that share one sequence, and instantiates it. The tests
 * then call the pointer handlers directly, let time run, and compare the clicks counted or the
 * time that a sequence has reached.
 */
#include <cmath>

#include "engine/prototypes/prototypes.h"
#include "engine/ui/ui_components.h"
#include "support/memory_resources.h"
#include "uikit/controls/anim_sequencer_button.h"
#include "uikit/controls/anim_sequencer_toggle.h"
#include "uikit/root_fixture.h"
#include "uikit/uikit_components.h"

namespace grindle {
namespace {

class SequencerControlsTest : public RootUiTest, public Live {
  public:
    SequencerControlsTest() {
        RegisterUiComponents(prototypes);
        RegisterUiKitComponents(prototypes);
        // The first step names no duration, and the tests rely on the whole lasting one second.
        // The second step takes no time and hides the object.
        const std::string oneSecond =
            R"({"UIAnimSequencer": {"Steps": [{"Actions": {"Event": {"CustomEventName": "x"}}},
                {"Duration": 0, "Actions": {"Hide": {}}}]}})";
        resources.texts["Managed/state"] = oneSecond;
    }
    SceneObject& Make(const std::string& component) {
        // The number of texts grows with each prototype, so each gets an id of its own.
        const std::string id = "control" + std::to_string(resources.texts.size());
        resources.texts["Managed/" + id] = "{" + component + R"(, "children": {
            "first": {"extends": "state"}, "second": {"extends": "state"}}})";
        return engine.Instantiate(*prototypes.Find(id), &top);
    }
    void OnClicked() { ++clicks; }
    void OnTouched() { ++touches; }

    MemoryResources resources;
    Prototypes prototypes{resources};
    int clicks = 0;
    int touches = 0;
};

TEST_F(SequencerControlsTest, ClicksCountWhenTheirAnimationsHaveEnded) {
    // The button is held for 0.4 s before the seconds of each case begin. One that waits for its
    // released animation clicks after 1 s, so not at 0.9 but at 1.1. One that waits for the held
    // animation too has 0.6 s of it left, and 1 s of the other: 1.6 is too early and 1.8 is
    // enough.
    const struct {
        const char* fields;
        double seconds;
        int clicks;
    } cases[] = {
        {R"("waitForReleasedAnim": false)", 0, 2}, {"", 0.9, 0}, {"", 1.1, 1},
        {R"("waitForHeldAnim": true)", 1.6, 0},  // half of one that is held, and the other
        {R"("waitForHeldAnim": true)", 1.8, 1},
    };
    for (const auto& test : cases) {
        clicks = touches = 0;
        const std::string fields = *test.fields ? std::string(", ") + test.fields : "";
        auto& button = *Make(R"("AnimSequencerButton": {
            "states": {"ClickHeld": "first", "ClickReleased": "second"})" +
                             fields + "}")
                            .Get<AnimSequencerButton>();
        button.clicked.Add(Bind<&SequencerControlsTest::OnClicked>(this));
        button.OnClickImmediate.Add(Bind<&SequencerControlsTest::OnTouched>(this));
        button.OnPointerEnter({});
        button.OnPress({});
        Run(0.4);
        button.OnRelease({});
        // Clicked twice: the second one counts only when the first is not waiting for an
        // animation.
        button.OnClick({});
        button.OnClick({});
        Run(test.seconds);
        EXPECT_EQ(clicks, test.clicks) << test.fields << test.seconds;
        // The case of zero seconds is the one that waits for nothing, so both of its clicks are
        // heard at once.
        EXPECT_EQ(touches, test.seconds > 0 ? 1 : 2) << "not again until it ends";
        button.Object().Destroy();
    }
}

TEST_F(SequencerControlsTest, AButtonThatIsSwitchedOffForgetsItsClick) {
    auto& button = *Make(R"("AnimSequencerButton": {"states": {"ClickReleased": "first"}})")
                        .Get<AnimSequencerButton>();
    button.clicked.Add(Bind<&SequencerControlsTest::OnClicked>(this));
    button.OnClick({});
    // Switching off drops the waiting click, and switching on does not bring it back, though 1.2 s
    // would be enough for it.
    button.SetEnabled(false);
    button.SetEnabled(true);
    Run(1.2);
    EXPECT_EQ(clicks, 0);
    button.OnClick({});
    // The animation that the click waits for is hidden and cannot end any more, so the click has
    // to come without it.
    button.Object().FindInChildren("first")->SetActive(false);
    Run(0.1);
    EXPECT_EQ(clicks, 1) << "it does not wait for what stands still";
}

TEST_F(SequencerControlsTest, AButtonThatComesBackShowsNothingOfBefore) {
    auto& button = *Make(R"("AnimSequencerButton": {"states": {"ClickHeld": "first"}})")
                        .Get<AnimSequencerButton>();
    button.OnPointerEnter({});
    button.OnPress({});
    Run(0.4);
    EXPECT_GT(button.states.ClickHeld->Time(), 0);
    button.Object().SetActive(false);
    Run(0.1);
    button.Object().SetActive(true);
    Run(0.1);
    // Still zero after a tenth of a second, so the press was forgotten as well: a button still
    // held would have begun to play again.
    EXPECT_EQ(button.states.ClickHeld->Time(), 0);
}

TEST_F(SequencerControlsTest, AToggleMovesItsAnimationsToWhereTheyBelong) {
    auto& toggle = *Make(R"("AnimSequencerToggle": {
        "States": {"Selected": "first", "Disabled": "second"}, "ForwardsTimeScale": 2})")
                        .Get<AnimSequencerToggle>();
    // Rounded to tenths, so that small errors of frame times do not matter.
    const auto time = [&] { return std::round(toggle.States.Selected->Time() * 10) / 10; };
    EXPECT_EQ(time(), 0);
    toggle.SetOn(true);
    Run(0.2);
    // Forwards it runs at twice the speed, so 0.2 s bring it to 0.4, and it stops at its end, 1.
    EXPECT_EQ(time(), 0.4);
    Run(1);
    EXPECT_EQ(time(), 1);
    toggle.SetOn(false);
    Run(0.2);
    // The scale is for the way forwards only: back from 1, the same 0.2 s take away 0.2.
    EXPECT_EQ(time(), 0.8);
    EXPECT_EQ(toggle.States.Disabled->Time(), 0);
}

}  // namespace
}  // namespace grindle
