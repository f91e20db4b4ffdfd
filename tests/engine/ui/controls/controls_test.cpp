/*
 * Drives buttons, toggles, sliders, scroll views and text fields with simulated input and checks
 * what they show and report. The fixture puts an event system on the canvas, and each test builds
 * its control from JSON with Make, in the middle of the screen. Pointer helpers such as Press and
 * MoveTo, or events pushed into engine.input.incoming, then work the control. Events pushed by
 * hand count only once the next RunFrame has taken them in. Where a signal matters, the Listener
 * is bound to it and keeps what it was told.
 */
#include "engine/container/container.h"
#include "engine/services/device.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/text_field.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/events/event_system.h"
#include "engine/ui/support/ui_test.h"
#include "engine/window/keyboard.h"

namespace grindle {
namespace {

struct Listener : Live {
    int clicks = 0;
    std::string heard;
    void Count() { ++clicks; }
    // The value is cut to a whole number. One string shows the order and the number of calls at
    // once, so a repeated or missing report fails the comparison.
    void HearNumber(float value) { heard += std::to_string(static_cast<int>(value)) + " "; }
    void HearText(const std::string& text) { heard += text + " "; }
};

struct ControlsTest : UiTest {
    // Presses and clicks find a control through the event system, so it has to be there before a
    // test uses the pointer.
    ControlsTest() { canvas->Add<EventSystem>(); }
    const glm::vec2 middle{500, 250};
    Listener listener;
};

TEST_F(ControlsTest, ButtonsShowTheirStateAndClickWhenTheyWork) {
    SceneObject& object = Make(R"({"UiRect": {}, "UiImage": {}, "Button": {}})");
    auto& button = *object.Get<Button>();
    button.clicked.Add(Bind<&Listener::Count>(&listener));
    // This is a reference, so the later checks read the present shade of the graphic and not the
    // one it had before the press.
    const Colour& shade = button.graphic->Shade();
    Press(middle);
    EXPECT_EQ(button.State(), ControlState::Pressed);
    // The state changes with the press itself, while the shade is given a frame of one second to
    // arrive at its new value.
    engine.RunFrame(1);
    EXPECT_EQ(shade, button.shades.pressed);
    // Leaving the button while it is held ends the pressed look but not the press: coming back and
    // releasing there still makes a click.
    MoveTo({0, 0});
    EXPECT_EQ(button.State(), ControlState::Highlighted);
    MoveTo(middle);
    Release(middle);
    EXPECT_EQ(listener.clicks, 1);

    button.SetInteractable(false);
    Click(middle);
    engine.RunFrame(1);
    EXPECT_EQ(shade, button.shades.disabled);
    button.SetInteractable(true);
    // The group is on the canvas, above the button, so it stops the click although the button's
    // own flag is set again. The count stays at the 1 from before.
    canvas->Add<CanvasGroup>().interactable = false;
    Click(middle);
    EXPECT_EQ(listener.clicks, 1);
    // No frame runs between this and the check, so the normal shade must be put back at once when
    // the object goes off.
    object.SetActive(false);
    EXPECT_EQ(shade, button.shades.normal);
}

TEST_F(ControlsTest, TogglesTurnTheirMarkOn) {
    // Nothing in the Toggle's data points to the mark; the child's name is what ties the two
    // together.
    SceneObject& object = Make(R"({"UiRect": {}, "UiImage": {}, "Toggle": {"on": true},
                                   "children": {"mark": {"UiRect": {}}}})");
    SceneObject& mark = Find(object, "mark");
    EXPECT_TRUE(mark.Active());
    Click(middle);
    EXPECT_FALSE(mark.Active());
    object.Get<Toggle>()->SetOn(true);
    EXPECT_TRUE(mark.Active());
}

TEST_F(ControlsTest, SlidersFollowTheFinger) {
    SceneObject& object = Make(R"({
        "UiRect": {"sizeDelta": [200, 20]}, "UiImage": {},
        "Slider": {"min": 10, "max": 20, "value": 15, "whole": true},
        "children": {
            "fill": {"UiRect": {"anchorMin": [0, 0], "anchorMax": [0, 1], "sizeDelta": [0, 0]}},
            "handle": {"UiRect": {"sizeDelta": [20, 20]}}}})");
    auto& slider = *object.Get<Slider>();
    // The slider reaches from 400 to 600, and 15 lies half way between 10 and 20, so the fill is
    // 100 wide.
    EXPECT_EQ(Where(Find(object, "fill")), "400 240 100 20");
    SceneObject& copy = engine.Instantiate(object, object.Parent());
    EXPECT_EQ(Where(Find(copy, "fill")), "400 240 100 20");
    // The copy lies exactly over the original and would take the presses that follow.
    copy.DestroyNow();
    slider.changed.Add(Bind<&Listener::HearNumber>(&listener));
    // 441 is 41 of 200 units along, which gives 12.05 and so 12; 539 gives 16.95 and so 17. 900 is
    // past the end and is held at 20. The height of 900 does no harm, because the slider keeps the
    // drag that began on it.
    Press({441, 250});
    MoveTo({539, 900});
    MoveTo({900, 250});
    Release({900, 250});
    EXPECT_EQ(listener.heard, "12 17 20 ");
    // The handle is centred on the place of its value: 600 less half its width of 20.
    EXPECT_EQ(Where(Find(object, "handle")), "590 240 20 20");
    slider.SetInteractable(false);
    Click({410, 250});
    EXPECT_EQ(slider.Value(), 20);
}

// The content has 300 units behind a window of 100.
TEST_F(ControlsTest, ScrollViewsMoveTheirContent) {
    SceneObject& object = Make(R"({
        "UiRect": {"sizeDelta": [100, 100]}, "UiImage": {}, "Mask": {}, "ScrollView": {},
        "children": {"content": {"UiRect": {"anchorMin": [0, 1], "anchorMax": [1, 1],
                                            "pivot": [0.5, 1], "sizeDelta": [0, 300]}}}})");
    auto& view = *object.Get<ScrollView>();
    SceneObject& content = Find(object, "content");
    // 200 frames of 1/64 second make a little over three seconds, enough for the content to come
    // to rest.
    const auto wait = [&] {
        for (int i = 0; i < 200; ++i) engine.RunFrame(1 / 64.0);
    };
    EXPECT_EQ(view.Position(), glm::vec2(0, 1));
    // The content can travel 300 - 100 = 200 units. Half of that lifts its lower edge from 0 to
    // 100.
    view.SetPosition({0, 0.5f});
    EXPECT_EQ(Where(content), "450 100 100 300");
    // A wheel event holds its turn where a move holds its place, so the move before it is what
    // brings the pointer over the view. The turn of -1 lifts the content by 60.
    engine.input.incoming.push_back({WindowEvent::Kind::PointerMove, middle});
    engine.input.incoming.push_back({WindowEvent::Kind::Wheel, {0, -1}});
    engine.RunFrame(1 / 64.0);
    EXPECT_EQ(Where(content), "450 160 100 300");

    Press(middle);
    MoveTo(middle + glm::vec2(0, 20));
    EXPECT_EQ(Where(content), "450 180 100 300");
    // The pointer ends 70 above where it pressed, which would carry the content from 160 to 230.
    // Its end is at 200, and past that it follows only in part.
    for (int i = 3; i < 8; ++i) MoveTo(middle + glm::vec2(0, 10 * i));
    const float beyond = content.Get<UiRect>()->AnchoredPosition().y;
    EXPECT_GT(beyond, 202) << "gives way a little beyond its end";
    EXPECT_LT(beyond, 225);
    Release(middle);
    wait();
    EXPECT_EQ(Where(content), "450 200 100 300") << "and comes back";

    Press(middle);
    // Dragging 36 units down from 200 leaves the content at 164. Only movement that goes on after
    // the release can bring it below 150.
    for (int i = 1; i < 4; ++i) MoveTo(middle - glm::vec2(0, 12 * i));
    Release(middle);
    wait();
    EXPECT_LT(content.Get<UiRect>()->AnchoredPosition().y, 150) << "runs on";
}

TEST_F(ControlsTest, TextFieldsTakeWhatIsTyped) {
    SceneObject& object = Make(R"({"UiRect": {}, "UiImage": {}, "TextField": {"longest": 6},
        "children": {"label": {"UiRect": {}, "Label": {}},
                     "placeholder": {"UiRect": {}, "Label": {"text": "Your name"}}}})");
    auto& field = *object.Get<TextField>();
    field.edited.Add(Bind<&Listener::HearText>(&listener));
    const auto type = [&](const char* text) {
        engine.input.incoming.push_back({.kind = WindowEvent::Kind::Text, .text = text});
        engine.RunFrame(0.1);
    };
    const auto press = [&](Key key) {
        // Only the way down is sent, so a key stays held until something else lets go of it. For W
        // that is the click which selects the field.
        engine.input.incoming.push_back({.kind = WindowEvent::Kind::KeyDown, .key = key});
        engine.RunFrame(0.1);
    };
    type("x");
    EXPECT_EQ(field.Text(), "") << "nobody has selected it";
    EXPECT_TRUE(field.placeholder->Object().Active());
    press(Key::W);
    EXPECT_TRUE(engine.input.Held(Key::W));
    Click(middle);
    EXPECT_FALSE(engine.input.Held(Key::W)) << "who writes does not walk";
    EXPECT_TRUE(field.placeholder->Object().Active()) << "he may have been led here unasked";
    EXPECT_TRUE(engine.input.writing && engine.input.writing->Contains(middle));
    press(Key::W);
    EXPECT_FALSE(engine.input.Held(Key::W) || engine.input.Pressed(Key::W));
    // These are six characters but seven bytes, since é takes two in UTF-8: the limit counts
    // characters, and Backspace later removes é whole.
    type("<b>Zoé");
    EXPECT_EQ(field.Text(), "<b>Zoé");
    EXPECT_EQ(field.label->Text(), "<b>Zoé");
    type("!");
    EXPECT_EQ(field.Text(), "<b>Zoé") << "as long as may be";
    press(Key::Backspace);
    EXPECT_EQ(field.Text(), "<b>Zo");
    // The Enter that ends the writing is kept from the game; the next one, with no field selected,
    // gets through.
    press(Key::Enter);
    EXPECT_FALSE(engine.input.Pressed(Key::Enter));
    EXPECT_FALSE(engine.input.writing) << "a keyboard on the screen goes";
    press(Key::Enter);
    EXPECT_TRUE(engine.input.Pressed(Key::Enter));
    // The field is no longer selected and ignores this. The two clicks then select and leave it,
    // so edited is heard a second time although the text is the same.
    type("x");
    Click(middle);
    Click({1, 1});
    EXPECT_EQ(listener.heard, "<b>Zo <b>Zo ");
    EXPECT_FALSE(field.placeholder->Object().Active());
}

TEST_F(ControlsTest, TheCaretOfATextFieldGoesWhereItIsPutAndStaysInSight) {
    SceneObject& object = Make(R"({"UiRect": {"sizeDelta": [100, 40]}, "UiImage": {},
        "TextField": {"caret": "label/caret", "selection": "label/selection"},
        "children": {"label": {"UiRect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]},
            "Label": {"style": {"size": 20, "wraps": false}},
            "children": {"selection": {"UiRect": {}}, "caret": {"UiRect": {}}}}}})");
    auto& field = *object.Get<TextField>();
    const float edge = object.Get<UiRect>()->WorldCorners()[0].x;
    const auto left = [&](const UiRect* mark) { return mark->WorldCorners()[0].x - edge; };
    // The font gives widths for a size of 1, so they are multiplied by the label's size of 20.
    const auto widthOf = [](const char* text) { return TestFont().Width(text) * 20; };
    const auto press = [&](Key key, bool shift = false) {
        engine.input.incoming.push_back(
            {.kind = WindowEvent::Kind::KeyDown, .key = key, .shift = shift});
        engine.RunFrame(0.1);
    };
    field.SetText("Anvil");
    EXPECT_FALSE(field.caret->Object().Active());
    Click({edge + widthOf("An") + 2, middle.y});
    EXPECT_NEAR(left(field.caret), widthOf("An"), 0.1f) << "the nearest place between letters";
    field.OnText("--");
    EXPECT_EQ(field.Text(), "An--vil");
    // Shift with Left selects the character before the caret, here the second hyphen, so the
    // selection begins after "An-".
    press(Key::Left, true);
    EXPECT_NEAR(left(field.selection), widthOf("An-"), 0.1f);
    EXPECT_NEAR(field.selection->Size().x, widthOf("-"), 0.5f);
    field.OnText("");
    // The new text has lost the hyphens, yet the caret stays in front of "vil" and does not jump
    // to the end.
    field.SetText("Anvil");
    field.OnText("!");
    EXPECT_EQ(field.Text(), "An!vil") << "whoever corrects what is typed leaves the caret there";
    // The text is now wider than the field and slides beneath it: End brings the caret to the
    // right edge at 100, Home to 0. The drag below measures from the left edge, so it needs the
    // text back at its start.
    field.OnText("More than the field has room for");
    press(Key::End);
    EXPECT_NEAR(left(field.caret), 100, 0.1f);
    press(Key::Home);
    EXPECT_NEAR(left(field.caret), 0, 0.1f);
    Press({edge + 1, middle.y});
    MoveTo({edge + widthOf("An!"), middle.y});
    Release({edge + widthOf("An!"), middle.y});
    EXPECT_NEAR(field.selection->Size().x, widthOf("An!"), 0.5f) << "dragged over";
}

// Shortcuts are Control and a letter, by what the player's keyboard has there.
TEST_F(ControlsTest, TextFieldsCopyAndPaste) {
    RecordedDevice device;
    Container scope;
    scope.BindInstance(device).As<Device>();
    SceneObject& object = Make(R"({"UiRect": {}, "UiImage": {}, "TextField": {"longest": 10}})");
    auto& field = *object.Get<TextField>();
    // This hands the field the recorded device, whose clipboard the test can read and fill.
    field.Inject(scope);
    Click(middle);
    const auto strike = [&](char letter) {
        engine.input.incoming.push_back(
            {.kind = WindowEvent::Kind::KeyDown, .key = KeyOfLetter(letter), .control = true});
        engine.RunFrame(0.1);
    };
    field.OnText("Mole");
    strike('C');
    EXPECT_EQ(device.clipboard, "") << "nothing is selected";
    strike('A');
    strike('X');
    EXPECT_EQ(device.clipboard, "Mole");
    EXPECT_EQ(field.Text(), "");
    // The line break turns into a space, and the limit of 10 cuts the rest, so the text ends with
    // the space after "lines".
    device.clipboard = "two\nlines of text";
    strike('V');
    EXPECT_EQ(field.Text(), "two lines ");
}

}  // namespace
}  // namespace grindle
