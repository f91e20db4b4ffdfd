/*
 * Plays animation sequences on small UI panels and compares what is seen at chosen moments with
 * what the steps ask for. Show writes a panel as prototype text, instantiates it and hooks up the
 * completion counter; Run then lets time pass, and Box sums up the box in one string. Part and Box
 * look into the panel shown last, so Show has to come first. The last test builds its own
 * prototype and plays it on other objects.
 */
#include "uikit/sequences/ui_anim_sequence.h"

#include <cmath>
#include <sstream>

#include "engine/prototypes/prototypes.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/ui_image.h"
#include "engine/ui/ui_components.h"
#include "support/captured_log.h"
#include "support/memory_resources.h"
#include "uikit/root_fixture.h"
#include "uikit/sequences/shared_ui_anim_sequence.h"
#include "uikit/uikit_components.h"

namespace grindle {
namespace {

class SequenceTest : public RootUiTest, public Live {
  public:
    SequenceTest() {
        RegisterUiComponents(prototypes);
        RegisterUiKitComponents(prototypes);
    }
    // A panel with a sequence, written as in prototypes, and a few parts for it.
    UIAnimSequence& Show(const std::string& steps, const std::string& settings = "") {
        // The number of stored texts grows with each call, so one test can show several panels
        // without two sharing an id.
        const std::string id = "panel" + std::to_string(resources.texts.size());
        resources.texts["Managed/" + id] =
            R"({"UIAnimSequence": {)" + settings + R"("Steps": [)" + steps + R"(]}, "children": {
                "box": {"UiRect": {"anchoredPosition": [10, 20]}, "scale": 2, "UiImage": {},
                    "children": {"text": {"UiRect": {}, "UiImage": {}}}},
                "group": {"UiRect": {}, "CanvasGroup": {"alpha": 0.8},
                    "UIAnimSequence": {"ActivationStyle": "None", "SequenceTag": "dim", "Steps": [
                        {"TargetObject": "group", "SequenceType": ["Fade"], "MotionType": "OutOrTo"}]}},
                "hidden": {"active": false}}})";
        panel = &engine.Instantiate(*prototypes.Find(id), &top);
        auto& sequence = *panel->Get<UIAnimSequence>();
        sequence.OnSequenceComplete.Add(Bind<&SequenceTest::OnComplete>(this));
        return sequence;
    }
    template <class T>
    T& Part(std::string_view name) {
        return *panel->FindInChildren(name)->Get<T>();
    }
    // The box as "10 20 x2 a1": where it is, its scale and how visible its text is.
    std::string Box() {
        // Rounding keeps float errors out of the comparison. The alpha is read from the text, a
        // child of the box, so a fade has to reach what lies below its target.
        const glm::vec2 place = Part<UiRect>("box").AnchoredPosition();
        std::ostringstream text;
        text << std::round(place.x) << " " << std::round(place.y) << " x"
             << Part<UiRect>("box").Object().transform.Local().scale.x << " a"
             << std::round(Part<UiImage>("text").Alpha() * 100) / 100;
        return text.str();
    }
    void OnEvent() { ++events; }
    void OnComplete() { ++completed; }

    static constexpr const char* kFlyIn =
        R"({"TargetObject": "box", "SequenceType": ["Fly"], "FlyTarget": "Top", "Ease": "Linear"})";

    MemoryResources resources;
    Prototypes prototypes{resources};
    SceneObject* panel = nullptr;
    int events = 0;
    int completed = 0;
};

// Steps without a Duration take one second here. The box flies in from 2000 above its place, so
// halfway it stands at 20 + 1000 = 1020. The curve's keys span 0 to 2, so half a second reads the
// key at 1: 2 + (4 - 2) * 0.25 = 2.5. Yoyo passes that size again on its way back at 1.5, and
// after three rounds ResetScale restores 2.
TEST_F(SequenceTest, StepsChangeTheirTargetsInTime) {
    // In the Move case the fade runs beside the Wait but lasts two seconds, so Move begins at 2,
    // not at 1, and at 2.5 the box is halfway from 10 20 to the group's 0 0.
    const struct {
        std::string steps;
        std::vector<std::pair<double, const char*>> seen;  // after so many seconds more
    } cases[] = {
        {kFlyIn, {{0, "10 2020 x2 a1"}, {0.5, "10 1020 x2 a1"}, {0.5, "10 20 x2 a1"}}},
        {R"({"TargetObject": "box", "SequenceType": ["Fly", "Fade"], "MotionType": "OutOrTo",
             "FlyTarget": "Right", "TravelDistance": 100, "Delay": 1, "Ease": "Linear"})",
         {{0, "10 20 x2 a1"}, {1, "10 20 x2 a1"}, {0.5, "60 20 x2 a0.5"}, {1, "110 20 x2 a0"}}},
        // A later step prepares its target from the start on.
        {R"({"SequenceType": ["Wait"]},
            {"TargetObject": "box", "SequenceType": ["Scale"], "Scale": 1, "Ease": "Linear"})",
         {{0, "10 20 x1 a1"}, {1.5, "10 20 x1.5 a1"}, {1, "10 20 x2 a1"}}},
        // The last step goes when the longest before it ends.
        {R"({"SequenceType": ["Wait"]},
            {"TargetObject": "box", "SequenceType": ["Fade"], "ContinueType": "StartWithPrevious",
                "Duration": 2, "MotionType": "OutOrTo", "Alpha": 0.5},
            {"TargetObject": "box", "SequenceType": ["Move"], "MoveTarget": "group",
                "MotionType": "OutOrTo", "Ease": "Linear"})",
         {{2, "10 20 x2 a0.5"}, {0.5, "5 10 x2 a0.5"}, {0.5, "0 0 x2 a0.5"}}},
        {R"({"TargetObject": "box", "SequenceType": ["Scale"], "MotionType": "OutOrTo", "Scale": 4,
             "Ease": "Curve", "EaseCurve": [[0, 0], [1, 0.25], [2, 1]],
             "Loop": true, "LoopSettings": {"LoopCount": 3, "LoopType": "Yoyo"}},
            {"TargetObject": "box", "SequenceType": ["ResetScale"]})",
         {{0.5, "10 20 x2.5 a1"}, {1, "10 20 x2.5 a1"}, {1.6, "10 20 x2 a1"}}},
        {R"({"TargetObject": "box", "SequenceType": ["Shake", "Punch"], "Punch": [0, 50, 0]})",
         {{1.1, "10 20 x2 a1"}}},
    };
    for (const auto& test : cases) {
        Show(test.steps);
        engine.RunFrame(0);
        for (const auto& [seconds, box] : test.seen) {
            Run(seconds);
            EXPECT_EQ(Box(), box) << test.steps;
        }
    }
}

// The fade ends at 0.5 + 1 = 1.5 seconds, so the event falls between the looks at 1.4 and 1.6.
// Wait holds until 2 and FillImage until 2.5, when the group's own sequence starts its fade of one
// second; the last look is at 4.6.
TEST_F(SequenceTest, StepsSetOffOtherThings) {
    UIAnimSequence& sequence = Show(R"(
        {"TargetObject": "box", "SequenceType": ["Fade"], "Delay": 0.5},
        {"SequenceType": ["Event"]},
        {"TargetObject": "hidden", "SequenceType": ["Appear", "Wait"], "Duration": 0.5},
        {"TargetObject": "box", "SequenceType": ["FillImage"], "Duration": 0.5},
        {"TargetObject": "group", "SequenceType": ["Sequence"], "SequenceTag": "dim"})");
    sequence.Steps[1].Event.Add(Bind<&SequenceTest::OnEvent>(this));
    const SceneObject& hidden = *panel->FindInChildren("hidden");
    EXPECT_EQ(Part<UiImage>("box").FillAmount(), 0);
    Run(1.4);
    EXPECT_EQ(events, 0);
    Run(0.2);
    EXPECT_EQ(events, 1) << "when the step before it is over";
    Run(1);
    EXPECT_TRUE(hidden.ActiveSelf());
    Run(2);
    EXPECT_EQ(Part<UiImage>("box").FillAmount(), 1);
    EXPECT_EQ(Part<CanvasGroup>("group").alpha, 0) << "by the sequence that was started there";
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(hidden.ActiveSelf()) << "only as long as the sequence plays";
}

TEST_F(SequenceTest, AuthorsLetItsEndStartAnother) {
    // The settings are put in front of the steps in the panel's text, so they have to end with a
    // comma. Flying in and the group's fade take a second each.
    Show(kFlyIn, R"("OnSequenceComplete": ["group"], )");
    Run(2.1);
    EXPECT_EQ(Part<CanvasGroup>("group").alpha, 0);
}

// Disabled halfway, the box stays at 1020. Enabled again it starts over from 2020 and is back at
// 1020 after half a second; had it gone on, it would be at 20. The run that was cut short does not
// count as completed.
TEST_F(SequenceTest, PlaysAnewWheneverItIsEnabled) {
    Show(kFlyIn);
    Run(0.5);
    panel->SetActive(false);
    Run(1);
    EXPECT_EQ(Box(), "10 1020 x2 a1");
    panel->SetActive(true);
    Run(0.5);
    EXPECT_EQ(Box(), "10 1020 x2 a1");
    Run(0.6);
    EXPECT_EQ(completed, 1);
}

TEST_F(SequenceTest, StartedWhilePlayingItEndsFirstOrGoesOn) {
    UIAnimSequence& sequence =
        Show(kFlyIn, R"("ActivationStyle": "None", "DisableOnComplete": true, )");
    EXPECT_FALSE(sequence.OnTriggerSequence("tag"));
    EXPECT_TRUE(sequence.OnTriggerSequence());
    Run(0.5);
    // This ends the first run at once, completion included, and plays from the beginning, which is
    // why the box is at 1020 again half a second later.
    EXPECT_TRUE(sequence.OnTriggerSequence(""));
    EXPECT_EQ(completed, 1);
    EXPECT_TRUE(panel->Active()) << "what ended hid it, but it plays once more";
    Run(0.5);
    EXPECT_EQ(Box(), "10 1020 x2 a1");
    sequence.AllowPlaybackRetrigger = false;
    EXPECT_FALSE(sequence.OnTriggerSequence());
    Run(0.6);
    EXPECT_EQ(completed, 2);
    EXPECT_FALSE(panel->Active());
}

TEST_F(SequenceTest, SkipsToItsEndOrBackToBeforeItsStart) {
    UIAnimSequence& sequence = Show(
        R"({"TargetObject": "box", "SequenceType": ["Fade", "Scale"], "MotionType": "OutOrTo"})",
        R"("ActivationStyle": "None", )");
    // Preloading puts the targets where the sequence ends, here scale and alpha 0. Reset later
    // brings back x2 a1, the look from before the preload, not the one from which the skipped run
    // was started.
    sequence.PreloadSequence(true);
    EXPECT_EQ(Box(), "10 20 x0 a0");
    EXPECT_FALSE(panel->Active());
    EXPECT_EQ(completed, 0) << "nobody saw it play";
    sequence.OnTriggerSequence();
    sequence.Skip();
    EXPECT_EQ(completed, 1);
    sequence.Reset();
    EXPECT_EQ(Box(), "10 20 x2 a1");
    sequence.OnTriggerSequence();
    Run(1.1);
    EXPECT_EQ(Box(), "10 20 x0 a0");
}

// The steps point at objects of the prototype, and playing swaps them for local ones: its root for
// the screen, and first, number 0 in SourceTargets, for LocalTargets[0], the title. Third is
// number 2, beyond the two local targets, so its step only leaves a line in the log.
TEST_F(SequenceTest, SharedOnesPlayOnLocalObjects) {
    resources.texts["Managed/pop"] = R"({
        "SharedUIAnimSequenceSource": {"SourceTargets": ["first", "second", "third"]},
        "UIAnimSequence": {"Steps": []},
        "children": {"first": {}, "second": {}, "third": {}}})";
    SceneObject& pop = *prototypes.Find("pop");
    std::vector<UIAnimSequenceStep>& steps = pop.Get<UIAnimSequence>()->Steps;
    for (SceneObject* target : {&pop, pop.Children()[0], pop.Children()[2]}) {
        steps.emplace_back().TargetObject = target;
        steps.back().SequenceType = {SequenceTypes::Scale};
    }
    CapturedLog log;
    SceneObject& screen = engine.Create("screen");
    SceneObject& title = engine.Create("title");
    auto& shared = screen.Add<SharedUIAnimSequence>();
    shared.SourcePrototype = &pop;
    shared.LocalTargets = {&title, &title};
    shared.StopAutoTriggers();
    shared.OnTriggerSequence();
    Run(0.1);
    EXPECT_LT(screen.transform.Local().scale.x, 0.1f);
    EXPECT_LT(title.transform.Local().scale.x, 0.1f);
    EXPECT_EQ(log.Take(),
              "SharedUIAnimSequenceTarget local target index out of range 2 source obj: "
              "screen/pop/third third (SceneObject)\n");
    EXPECT_EQ(pop.Children()[0]->transform.Local().scale.x, 1) << "the prototype stays as it is";
}

}  // namespace
}  // namespace grindle
