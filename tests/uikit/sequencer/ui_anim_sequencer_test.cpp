/*
 * Plays sequences written as JSON on a small panel and compares the state of its box at chosen
 * times. Show builds a new panel and makes it the current one, Box puts the place, scale, turn and
 * alpha of the box into one text, and Run or SetPosition moves time. A sequence may start by
 * itself, by a call, by a tag or by a waiting tasklet. OnComplete and OnEvent count what the
 * sequencers report.
 */
#include "uikit/sequencer/ui_anim_sequencer.h"

#include <cmath>
#include <sstream>

#include "engine/math/rotation.h"
#include "engine/prototypes/prototypes.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/ui_image.h"
#include "engine/ui/ui_components.h"
#include "support/heap_calls.h"
#include "support/memory_resources.h"
#include "uikit/root_fixture.h"
#include "uikit/uikit_components.h"

namespace grindle {
namespace {

using Actions = UIAnimSequencer::SequenceEventActions;

class SequencerTest : public RootUiTest, public Live {
  public:
    SequencerTest() {
        RegisterUiComponents(prototypes);
        RegisterUiKitComponents(prototypes);
    }
    // A panel with a sequencer, written as in prototypes, and a few parts for it.
    UIAnimSequencer& Show(const std::string& steps, const std::string& settings = "") {
        const std::string id = "panel" + std::to_string(resources.texts.size());
        resources.texts["Managed/" + id] =
            R"({"UIAnimSequencer": {"Settings": {)" + settings + R"(}, "Steps": [)" + steps + R"(]},
                "children": {
                    "box": {"UiRect": {"anchoredPosition": [10, 20]}, "scale": 2, "UiImage": {},
                        "rotation": [0, 0, 10], "CanvasGroup": {"alpha": 0.8}},
                    "there": {"position": [50, 60, 0]},
                    "hidden": {"active": false},
                    "other": {"UIAnimSequencer": {"Settings": {"Activation": "Never"}, "Steps": [
                        {"Target": "hidden", "Duration": 0, "Actions": {"Show": {}}}]}}}})";
        // Part and Box look into the panel shown last, so an earlier one can be reached just
        // through the reference that Show returned for it.
        panel = &engine.Instantiate(*prototypes.Find(id), &top);
        auto& sequencer = *panel->Get<UIAnimSequencer>();
        sequencer.Settings.OnSequenceComplete.Add(Bind<&SequencerTest::OnComplete>(this));
        return sequencer;
    }
    SceneObject& Part(std::string_view name) { return *panel->FindInChildren(name); }
    // The box as "10 20 x2 r10 a0.8": where it is, its scale, how it is turned and how visible it
    // is.
    std::string Box() {
        const SceneObject& box = Part("box");
        // Rounds to hundredths. Adding 0.0f turns a negative zero into a plain one, which would
        // otherwise be printed as "-0".
        const auto round = [](float value) { return std::round(value * 100) / 100 + 0.0f; };
        const glm::vec2 place = box.Get<UiRect>()->AnchoredPosition();
        std::ostringstream text;
        text << std::round(place.x) << " " << std::round(place.y) << " x"
             << round(box.transform.Local().scale.x) << " r"
             << std::round(ToEuler(box.transform.Local().rotation).z) << " a"
             << round(box.Get<CanvasGroup>()->alpha);
        return text.str();
    }
    void OnComplete() { ++completed; }
    void OnEvent(const UIAnimSequencer::EventData& data) {
        heard.push_back(data.Sequencer->Object().name);
    }

    // The alpha goes evenly from 0 to the 0.8 the box has, within one second, so it is 0.8 times
    // the time passed.
    static constexpr const char* kFadeIn =
        R"({"Target": "box", "Actions": {"Fade": {"Alpha": 0, "Ease": "Linear"}}})";

    MemoryResources resources;
    Prototypes prototypes{resources};
    SceneObject* panel = nullptr;
    int completed = 0;
    std::vector<std::string> heard;
};

TEST_F(SequencerTest, StepsFollowOrAccompanyEachOther) {
    const std::string three = R"({"Duration": 1}, {"Flow": "Join", "Duration": 0.5},
                                 {"Duration": 2})";
    // A sequence has 0.001 seconds of its own: 1 + 2 + 0.001, where the joined 0.5 runs beside the
    // first step. Three loops repeat all of that, 3 * 3.001. An endless loop of the whole counts
    // as ten, 30.01, but the delay of 2 is added once. For a single step an endless loop counts as
    // one pass, and LoopCount means nothing unless enabled: both give 0.5 + 1 + 0.001.
    const struct {
        std::string steps;
        std::string settings;
        double duration;
    } cases[] = {
        {"", "", 0.001},
        {three, "", 3.001},
        {three, R"("LoopSettings": {"Enabled": true, "LoopCount": 3})", 9.003},
        {three, R"("LoopSettings": {"Enabled": true, "LoopCount": -1})", 30.01},
        {three, R"("LoopSettings": {"Enabled": true}, "Delay": 2)", 5.001},
        {R"({"Delay": 0.5, "LoopSettings": {"Enabled": true, "LoopCount": 2}})", "", 3.501},
        {R"({"Delay": 0.5, "LoopSettings": {"Enabled": true, "LoopCount": -1}})", "", 1.501},
        {R"({"Delay": 0.5, "LoopSettings": {"LoopCount": 5}})", "", 1.501},
    };
    for (const auto& test : cases) {
        EXPECT_NEAR(Show(test.steps, test.settings).Duration(), test.duration, 1e-5)
            << test.steps << test.settings;
    }
}

TEST_F(SequencerTest, ActionsChangeTheirTargetInTime) {
    // Without a direction an action starts at the changed value and ends at the box's own; OutTo
    // goes the other way. Multiply starts at 0.5 * 0.8 = 0.4. The relative fade to 0.8 + 0.5 is
    // cut to 1 beforehand, so halfway is 0.9. The relative turn starts 90 before 10, at -80 or
    // 280. From 10 to -160 it is 170 degrees through -75, shown as 285. Fly starts 2000 to the
    // left unless told otherwise.
    const struct {
        std::string actions;
        const char *start, *halfWay, *end;
    } cases[] = {
        {R"("Fade": {"Alpha": 0.5, "FadeMode": "Multiply", "Ease": "Linear"})",  //
         "10 20 x2 r10 a0.4", "10 20 x2 r10 a0.6", "10 20 x2 r10 a0.8"},
        {R"("Fade": {"Alpha": 0.5, "FadeMode": "Relative", "Direction": "OutTo"})",
         "10 20 x2 r10 a0.8", "10 20 x2 r10 a0.9", "10 20 x2 r10 a1"},
        {R"("Rotate": {"Rotation": [0, 0, 90], "RotationMode": "Relative"})",  //
         "10 20 x2 r280 a0.8", "10 20 x2 r325 a0.8", "10 20 x2 r10 a0.8"},
        {R"("Rotate": {"Rotation": [0, 0, -160], "Direction": "OutTo"})",  // the shortest way
         "10 20 x2 r10 a0.8", "10 20 x2 r285 a0.8", "10 20 x2 r200 a0.8"},
        {R"("Fly": {}, "Scale": {"Scale": 1, "ScaleMode": "Relative", "Direction": "OutTo"})",
         "-1990 20 x2 r10 a0.8", "-990 20 x2.5 r10 a0.8", "10 20 x3 r10 a0.8"},
        {R"("Fly": {"Travel": "Up", "Distance": 10, "from": "there", "Direction": "OutTo"})",
         "50 60 x2 r10 a0.8", "50 65 x2 r10 a0.8", "50 70 x2 r10 a0.8"},
        {R"("MoveToObject": {"TargetLocator": "there", "Direction": "OutTo"})",  //
         "10 20 x2 r10 a0.8", "30 40 x2 r10 a0.8", "50 60 x2 r10 a0.8"},
        {R"("Punch": {"Amount": [0, 50, 0]}, "Shake": {"Control": "Scale"})",  //
         "10 20 x2 r10 a0.8", nullptr, "10 20 x2 r10 a0.8"},
    };
    for (const auto& test : cases) {
        // A step that follows another one: until then the target is seen as it will start.
        UIAnimSequencer& sequencer =
            Show(R"({"Duration": 0.2}, {"Target": "box", "Actions": {)" + test.actions + "}}");
        // The first step lasts 0.2 seconds, so after 0.1 the action has not begun.
        Run(0.1);
        EXPECT_EQ(Box(), test.start) << test.actions;
        // 0.001 of the sequence, 0.2 of the first step and half of the action's one second.
        sequencer.SetPosition(0.701);
        const std::string halfWay = Box();
        // Punch and shake have no value to compare on their way; what counts is that they end
        // where they began.
        if (test.halfWay) {
            EXPECT_EQ(halfWay, test.halfWay) << test.actions;
        }
        // The sequence ends at 1.201, and 0.701 + 0.6 lies beyond it.
        Run(0.6);
        EXPECT_EQ(Box(), test.end) << test.actions;
        // Clean takes back what the sequence did, including an OutTo action that ended elsewhere.
        sequencer.Clean();
        EXPECT_EQ(Box(), "10 20 x2 r10 a0.8") << test.actions;
    }
}

TEST_F(SequencerTest, ActionsSetOffOtherThings) {
    const Connection listening =
        UIAnimSequencer::Subscribe("now", Bind<&SequencerTest::OnEvent>(this));
    UIAnimSequencer& sequencer = Show(R"(
        {"Duration": 0.5, "Delay": 0.5, "Target": "box", "Actions": {
            "Hide": {}, "Event": {"CustomEventName": "now"}}},
        {"Actions": {"Sequencer": {"eventStyle": "CustomTargetSequence", "sequencer": "other"}}})");
    // The delay of the first step ends at about 0.5, so nothing has happened after 0.4 and both
    // actions have after 0.6.
    Run(0.4);
    EXPECT_TRUE(heard.empty());
    Run(0.2);
    EXPECT_EQ(heard.size(), 1u);
    EXPECT_FALSE(Part("box").Active());
    EXPECT_FALSE(Part("hidden").Active());
    // The second step begins at about 1 second and starts the sequencer "other", which does not
    // start by itself. Its step of no length shows "hidden".
    Run(1);
    EXPECT_TRUE(Part("hidden").Active());
    sequencer.Clean();
    EXPECT_TRUE(Part("box").Active());
}

TEST_F(SequencerTest, PlaysFromWhereItIsAsked) {
    UIAnimSequencer& sequencer = Show(kFadeIn, R"("Activation": "Never")");
    EXPECT_EQ(sequencer.Progress(), 0) << "not even built";
    sequencer.PlayFromEnd();
    // A quarter of a second back from the end leaves 0.75, and 0.75 * 0.8 = 0.6.
    Run(0.25);
    EXPECT_EQ(Box(), "10 20 x2 r10 a0.6");
    sequencer.Pause();
    Run(1);
    EXPECT_NEAR(sequencer.Progress(), 0.75, 0.01);
    // At double speed 0.25 seconds take 0.5 away: 0.75 becomes 0.25, an alpha of 0.2.
    sequencer.PlayBackwards(2);
    Run(0.25);
    EXPECT_EQ(Box(), "10 20 x2 r10 a0.2");
    // The speed is back to one: 0.25 + 0.5 = 0.75. Had it stayed at two, the end would be reached.
    sequencer.PlayForward();
    Run(0.5);
    EXPECT_EQ(Box(), "10 20 x2 r10 a0.6");
    sequencer.Rewind();
    EXPECT_FALSE(sequencer.IsPlaying());
    EXPECT_EQ(Box(), "10 20 x2 r10 a0");
    sequencer.PlayFromStart();
    // Skip jumps to the end and reports the completion. Pausing, playing backwards and rewinding
    // have reported none.
    sequencer.Skip();
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(Box(), "10 20 x2 r10 a0.8");
}

TEST_F(SequencerTest, StartedAgainItIsSeenThoughItsEndHidesIt) {
    UIAnimSequencer& sequencer = Show(kFadeIn, R"("DisableOnComplete": true)");
    Run(0.5);
    // Starting again halfway completes the running pass first, which is counted at once.
    // DisableOnComplete must not leave the panel hidden by that, or the new pass would not be
    // seen.
    sequencer.PlayFromStart();
    EXPECT_EQ(completed, 1);
    Run(0.5);
    EXPECT_TRUE(panel->Active());
    // 0.5 + 0.6 seconds go past the end of the second pass, and this time the panel is switched
    // off.
    Run(0.6);
    EXPECT_EQ(completed, 2);
    EXPECT_FALSE(panel->Active());
    panel->SetActive(true);
    Run(0.5);
    EXPECT_EQ(Box(), "10 20 x2 r10 a0.4") << "and whenever it is switched on";
}

TEST_F(SequencerTest, WaitsForLayoutsAndPlaysOnce) {
    UIAnimSequencer& sequencer = Show(kFadeIn, R"("LayoutGroupFrameDelay": 2)");
    sequencer.PlayFromStart();  // too early, like its own start
    for (int frame = 0; frame < 2; ++frame) engine.RunFrame(0.05);
    // The sequence takes its end value when it really starts, in the third frame, so it fades to
    // this 0.6 and not to the 0.8 of the prototype.
    Part("box").Get<CanvasGroup>()->alpha = 0.6f;  // what else layouts would do
    EXPECT_FALSE(sequencer.IsPlaying());
    engine.RunFrame(0.05);
    EXPECT_TRUE(sequencer.IsPlaying());
    Run(1.1);
    EXPECT_EQ(Box(), "10 20 x2 r10 a0.6");
    // The start by itself and the one asked for while waiting become one pass.
    EXPECT_EQ(completed, 1);
}

TEST_F(SequencerTest, WhoeverWaitsForItGoesOn) {
    const auto waitFor = [&](UIAnimSequencer& sequencer) {
        return engine.tasklets.StartTasklet(sequencer.PlayTasklet());
    };
    // Nothing else starts this sequence, so the tasklet must play it as well as wait. It lasts
    // 1.001 seconds: not over after 0.9, but over after 1.1.
    TaskletPtr waiting = waitFor(Show(kFadeIn, R"("Activation": "Never")"));
    Run(0.9);
    EXPECT_FALSE(waiting->Finished());
    Run(0.2);
    EXPECT_TRUE(waiting->Finished());

    // Once the sequence is already playing, once it still waits: 20 frames are a whole second, far
    // more than the 0.1 that is run. In neither case may the waiting tasklet hang.
    for (const char* settings : {"", R"("LayoutGroupFrameDelay": 20)"}) {
        waiting = waitFor(Show(kFadeIn, settings));
        Run(0.1);
        EXPECT_FALSE(waiting->Finished());
        panel->SetActive(false);
        Run(0.1);
        EXPECT_TRUE(waiting->Finished()) << "it was switched off";

        waiting = waitFor(Show(kFadeIn, settings));
        // Here the panel goes before a frame has run, so the tasklet has to cope with a sequencer
        // that no longer exists.
        panel->Destroy();
        Run(0.1);
        EXPECT_TRUE(waiting->Finished()) << "it is gone";
    }
}

TEST_F(SequencerTest, ManyPlayByOneTag) {
    std::vector<UIAnimSequencer*> all;
    for (int i = 0; i < 4; ++i) {
        all.push_back(&Show(kFadeIn, R"("Activation": "Never", "EventTag": "rows")"));
    }
    const auto playing = [&] {
        std::string text;
        for (const UIAnimSequencer* each : all) text += each->IsPlaying() ? 'p' : '-';
        return text;
    };
    // With the time scale at 0 the started sequences stand still and go on counting as playing, so
    // the text shows how many have been started.
    auto stop = engine.time.RequestScale(0);  // they come at an interval of real time
    // An inactive sequencer is passed over by its tag, both here and in the later call for all at
    // once.
    all[3]->Object().SetActive(false);
    UIAnimSequencer::TriggerEventOverDuration("rows", 0.6, Actions::PlayFromStart);
    // The call itself starts none; the first one begins with the next frame.
    EXPECT_EQ(playing(), "----");
    Run(0.05);
    EXPECT_EQ(playing(), "p---");
    Run(0.2);
    EXPECT_EQ(playing(), "pp--");
    Run(0.2);
    EXPECT_EQ(playing(), "ppp-");
    // Dropping the request lets time run again, and 1.1 seconds bring the three started ones to
    // their end, from where they can play backwards.
    stop = nullptr;
    Run(1.1);
    UIAnimSequencer::TriggerEvent("rows", Actions::PlayBackwards);
    EXPECT_EQ(playing(), "ppp-");
    // A tag that no sequencer has must be accepted.
    UIAnimSequencer::TriggerEvent("nobody", Actions::PlayFromStart);
}

TEST_F(SequencerTest, AReplayAllocatesNothing) {
    UIAnimSequencer& sequencer = Show(R"(
        {"Target": "box", "Duration": 0.2, "Actions": {
            "Fade": {}, "Scale": {}, "Rotate": {}, "Fly": {}, "Punch": {"Amount": 5}, "Shake": {}}},
        {"Target": "there", "Duration": 0.1, "Actions": {"Hide": {}}})",
                                      R"("Activation": "Never")");
    const auto play = [&] {
        sequencer.PlayFromStart();
        // The steps take 0.2 + 0.1 + 0.001 seconds, so each play is complete after 0.4.
        Run(0.4);
    };
    // The first play may allocate while the sequence is built. Only the second one is measured.
    play();
    const int before = HeapCalls();
    // The hook is taken out so that its work is not counted, and put back before the expectations,
    // so that later tests find it in place.
    const auto check = std::exchange(BaseSignal::DebugPreDispatch, nullptr);  // of development
    play();
    BaseSignal::DebugPreDispatch = check;
    EXPECT_EQ(HeapCalls(), before);
    EXPECT_EQ(completed, 2);
}

}  // namespace
}  // namespace grindle
