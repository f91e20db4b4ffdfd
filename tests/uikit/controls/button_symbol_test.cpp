/*
 * Tests a button together with the components that give it looks, colours, sound, animations and
 * texts. Show builds a prototype out of a common part and what a test adds, and Press and Release
 * send pointer events through the input of the engine, as a window would. Clicks are counted by a
 * handler and sounds are gathered by an observer of the audio, so the tests see just what comes
 * out of a button.
 */
#include "uikit/controls/button_symbol.h"

#include "engine/prototypes/prototypes.h"
#include "engine/tweens/properties.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/ui_components.h"
#include "support/memory_resources.h"
#include "uikit/controls/button_looks.h"
#include "uikit/root_fixture.h"
#include "uikit/symbols/texts_symbol.h"
#include "uikit/uikit_components.h"

namespace grindle {
namespace {

using enum Interactivities;

class ButtonSymbolTest : public RootUiTest, public Live {
  protected:
    ButtonSymbolTest() {
        RegisterUiComponents(prototypes);
        RegisterUiKitComponents(prototypes);
        // Names of events are strung together without a gap, so a sound played twice would show as
        // a longer text.
        engine.audio.observer = [this](const AudioPost& post) { heard += post.event; };
    }
    // A button in the middle of the screen.
    ButtonSymbol& Show(const std::string& more) {
        const std::string id = "button" + std::to_string(resources.texts.size());
        // What a test adds is pasted in before the last brace, so it has to be one or more members
        // of a JSON object.
        resources.texts["Managed/" + id] =
            R"({"UiRect": {}, "CanvasGroup": {}, "UiImage": {"colour": "#0000FF"},
                "ButtonSymbol": {}, )" +
            more + "}";
        auto& button = *engine.Instantiate(*prototypes.Find(id), &top).Get<ButtonSymbol>();
        button.Clicked.Add(Bind<&ButtonSymbolTest::OnClicked>(this));
        // The button has to be laid out before a pointer can meet it.
        engine.RunFrame(0.02);
        return button;
    }
    void Point(WindowEvent::Kind kind) {
        // The event waits in the queue until the frame below takes it, so each call is one full
        // step of input. The point is fixed and has to lie on the button.
        engine.input.incoming.push_back({.kind = kind, .position = {500, 250}});
        engine.RunFrame(0.02);
    }
    void Press() { Point(WindowEvent::Kind::PointerDown); }
    void Release() { Point(WindowEvent::Kind::PointerUp); }
    void OnClicked(ButtonSymbol&) { ++clicks; }

    MemoryResources resources;
    Prototypes prototypes{resources};
    std::string heard;
    int clicks = 0;
};

TEST_F(ButtonSymbolTest, EachStateHasItsLookAndSomeStatesClick) {
    // Which of the looks are authored, the state, and what is seen.
    const struct {
        std::string looks;
        Interactivities interactivity;
        char atRest;
        char held;
        int clicks;
    } kCases[] = {
        {"npdx", Enabled, 'n', 'p', 1},
        {"npdx", Disabled, 'd', 'd', 0},
        {"npdx", DisabledInteractable, 'd', 'x', 1},
        {"npd", DisabledInteractable, 'd', 'd', 1},
        {"n", Enabled, 'n', 'n', 1},
        {"n", Disabled, 'n', 'n', 0},
        {"p", Enabled, ' ', 'p', 1},
    };
    // A look that is not authored is replaced: without "disablePressed" a held button stays at
    // "disabled", and with "normal" alone that one serves for all. With "pressed" alone nothing is
    // seen at rest. DisabledInteractable looks disabled but still clicks.
    for (const auto& each : kCases) {
        const std::map<char, std::string> kNames = {
            {'n', "normal"}, {'p', "pressed"}, {'d', "disabled"}, {'x', "disablePressed"}};
        std::string children;
        for (const char look : each.looks) {
            // The letters "np" become "normal": {}, "pressed": {}, with a comma before each but
            // the first.
            children += (children.empty() ? "\"" : ", \"") + kNames.at(look) + "\": {}";
        }
        ButtonSymbol& button = Show(R"("ButtonObjectSwap": {}, "children": {)" + children + "}");
        button.SetInteractivity(each.interactivity);
        // Gives the letter of the first child that is active, or a blank when none is.
        const auto seen = [&] {
            for (const auto& [look, name] : kNames) {
                const SceneObject* object = button.Object().FindInChildren(name);
                if (object && object->Active()) return look;
            }
            return ' ';
        };
        clicks = 0;
        EXPECT_EQ(seen(), each.atRest) << each.looks;
        Press();
        EXPECT_EQ(seen(), each.held) << each.looks;
        Release();
        EXPECT_EQ(seen(), each.atRest) << each.looks;
        EXPECT_EQ(clicks, each.clicks) << each.looks;
        // The next button stands at the same point, so this one must be gone before it is pressed.
        button.Object().DestroyNow();
        engine.RunFrame(1);  // the next one is seen before it is pressed
    }
}

TEST_F(ButtonSymbolTest, TheNormalColourIsTheOneOfTheGraphic) {
    ButtonSymbol& button =
        Show(R"("ButtonColorSwap": {"PressedColor": "#FF0000", "DisabledColor": "#00000000"})");
    auto& image = *button.Object().Get<UiImage>();
    Press();
    EXPECT_EQ(image.GetColour(), Colour::Hex(0xFF0000));
    Release();
    // Blue is the colour that Show gives to the image, and no normal colour is authored.
    EXPECT_EQ(image.GetColour(), Colour::Hex(0x0000FF));
    image.SetColour(Colour::Hex(0x00FF00));
    // A colour set on the image from outside becomes the normal one through this call.
    button.Object().Get<ButtonColorSwap>()->UpdateNormalColor();
    button.SetInteractivity(Disabled);
    // The disabled colour is authored as #00000000, and the image keeps its normal colour instead
    // of vanishing.
    EXPECT_EQ(image.GetColour(), Colour::Hex(0x00FF00));
}

TEST_F(ButtonSymbolTest, AGroupWithoutInputStopsClicksAndWhatIsHiddenIsNotHeld) {
    ButtonSymbol& button = Show(R"("ButtonSound": {})");
    auto& group = *button.Object().Get<CanvasGroup>();
    Press();
    group.interactable = false;  // a dialog goes
    Release();
    EXPECT_EQ(clicks, 0);
    EXPECT_EQ(heard, "");
    // A release that may not click still ends the press, so the button does not stay down.
    EXPECT_EQ(button.InteractionState(), InteractionStates::Normal);
    group.interactable = true;
    Press();
    button.Object().SetActive(false);
    // Hiding ends the press at once, without a frame in between.
    EXPECT_EQ(button.InteractionState(), InteractionStates::Normal);
    button.Object().SetActive(true);
    // This release belongs to the press that hiding ended, so it makes no sound. Only the full
    // press below does, which is why the sound is heard once.
    Release();
    Press();
    Release();
    EXPECT_EQ(heard, "ui-button-tap");
}

TEST_F(ButtonSymbolTest, IsPressedInAndSpringsBack) {
    const std::string sequence =
        R"({"SharedUIAnimSequenceSource": {}, "UIAnimSequence": {"ActivationStyle": "None", "Steps": [
            {"TargetObject": ".", "SequenceType": ["Scale"], "MotionType": "OutOrTo", "Duration": 0.1, "Scale": )";
    // The shared text stops right before the scale, so each sequence adds its number and closes
    // the brackets.
    resources.texts["Managed/in"] = sequence + "0.5}]}}";
    resources.texts["Managed/out"] = sequence + "2}]}}";
    ButtonSymbol& button =
        Show(R"("ButtonAnimSequence": {"sharedPressed": "@in", "sharedReleased": "@out"})");
    const auto scale = [&] { return button.Object().transform.Local().scale.x; };
    // The second round starts from scale 2 instead of 1 and must reach the same sizes.
    for (int i = 0; i < 2; ++i) {
        Press();
        Run(0.2);
        EXPECT_FLOAT_EQ(scale(), 0.5f);
        Release();
        Run(0.2);
        EXPECT_FLOAT_EQ(scale(), 2) << i;
    }
    // One copy of the pressed sequence and one of the released, even after two rounds.
    EXPECT_EQ(button.Object().Children().size(), 2u);  // the copies are used again
    button.SetInteractivity(Disabled);
    Press();
    Run(0.2);
    // Disabling brings back the size of before, though the last release had left it at 2, and the
    // press does not shrink it.
    EXPECT_FLOAT_EQ(scale(), 1);
}

TEST_F(ButtonSymbolTest, OnePressedWhileItGrowsInKeepsItsSize) {
    resources.texts["Managed/in"] =
        R"({"SharedUIAnimSequenceSource": {}, "UIAnimSequence": {"ActivationStyle": "None", "Steps": [
            {"TargetObject": ".", "SequenceType": ["Scale"], "MotionType": "OutOrTo", "Scale": 0.9, "Duration": 0.1}]}})";
    ButtonSymbol& button =
        Show(R"("ButtonAnimSequence": {"sharedPressed": "@in", "sharedReleased": "@in"})");
    Transform& transform = button.Object().transform;
    transform.SetLocalScale(glm::vec3(0.5f));
    // The button grows from 0.5 to 1 in 0.3 s, and after 0.1 s it is pressed in the midst of it.
    engine.tweens.Start(To(ScaleOf(button.Object()), glm::vec3(1), {.seconds = 0.3}));
    Run(0.1);
    for (int i = 0; i < 2; ++i) {
        Press();
        button.Object().Get<CanvasGroup>()->interactable = false;  // let go of, but not clicked
        Release();
        button.Object().Get<CanvasGroup>()->interactable = true;
        Run(0.5);
        // Neither the size at which it was caught nor the 0.9 of the sequences may remain. Half a
        // second is longer than the growth and the animations together.
        EXPECT_FLOAT_EQ(transform.Local().scale.x, 1) << i;
    }
    EXPECT_EQ(clicks, 0);
}

TEST_F(ButtonSymbolTest, BackgroundsAreSeenUnderTextsOnly) {
    ButtonSymbol& button = Show(
        R"("TextsSymbol": {"TextObjects": ["one", "two"], "Backgrounds": ["back"]},
            "children": {"one": {"Label": {}}, "two": {"Label": {}}, "back": {}})");
    const SceneObject& back = *button.Object().FindInChildren("back");
    button.SetText("");
    // An empty text counts as none, so the background stays hidden.
    EXPECT_FALSE(back.Active());
    button.SetText("Play");
    // There are two texts, at 0 and 1, so index 2 changes nothing, and the list below still holds
    // an empty second one.
    button.SetText("nobody sees it", 2);
    EXPECT_TRUE(back.Active());
    EXPECT_EQ(button.GetTexts()->GetTexts(), (std::vector<std::string>{"Play", ""}));
}

}  // namespace
}  // namespace grindle
