/*
 * Checks which component an event reaches, in which order, and when it is held back. Small handler
 * components write each call into one shared string, and Heard() hands that string over and
 * empties it, so a check sees only what came since the last one. The fixture registers these
 * components, adds the event system and builds a list with a button and an icon, which the tests
 * press, tap, cover or rotate. Keys take a similar path: a Striker in front records them, and
 * those it leaves are looked for in engine.input.
 */
#include "engine/ui/events/event_system.h"

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/events/key_handler.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/support/ui_test.h"

namespace grindle {
namespace {

std::string heard;

// An entry reads "button-press " for the mouse and "button-press1 " for finger 1, so a mix of
// pointers can be told apart in one string.
void Hear(const Component& component, const char* what, const PointerEvent& event) {
    heard += component.Object().name + "-" + what;
    if (event.pointer != Input::kMouse) heard += std::to_string(event.pointer);
    heard += " ";
}

struct Presser : Component, PressHandler {
    void OnPress(const PointerEvent& event) override { Hear(*this, "press", event); }
    void OnRelease(const PointerEvent& event) override { Hear(*this, "release", event); }
};
struct Clicker : Component, ClickHandler {
    void OnClick(const PointerEvent& event) override { Hear(*this, "click", event); }
};
struct Dragger : Component, DragHandler {
    void OnDragBegin(const PointerEvent& event) override { Hear(*this, "begin", event); }
    void OnDrag(const PointerEvent& event) override { Hear(*this, "drag", event); }
    void OnDragEnd(const PointerEvent& event) override { Hear(*this, "end", event); }
};
struct Hoverer : Component, HoverHandler {
    void OnPointerEnter(const PointerEvent& event) override { Hear(*this, "enter", event); }
    void OnPointerExit(const PointerEvent& event) override { Hear(*this, "exit", event); }
};

struct Striker : Component, KeyHandler {
    // One key is refused so that a test can send something that no Striker wants.
    bool Owns(Key key) const override { return key != Key::Digit9; }
    void OnStruck(Key key) override {
        heard += Object().name + (key == Key::Escape ? "-escape " : "-struck ");
    }
};

// A list of 400 by 400 in the middle of the screen with a button in it; on that lies an icon.
class EventSystemTest : public UiTest {
  protected:
    EventSystemTest() {
        // Make reads JSON that names these types, so they have to be registered first.
        prototypes.Register<Presser, Clicker, Dragger, Hoverer, Striker>();
        events = &canvas->Add<EventSystem>();
        list = &Make(R"({
            "UiRect": {"sizeDelta": [400, 400]}, "UiImage": {}, "Dragger": {}, "Hoverer": {},
            "children": {"button": {
                "UiRect": {"sizeDelta": [100, 100]}, "UiImage": {}, "Presser": {}, "Clicker": {},
                "Hoverer": {}, "children": {
                    "icon": {"UiRect": {"sizeDelta": [50, 50]}, "UiImage": {}}}}}})");
        list->name = "list";
        // The string outlives a single test, so each one starts by dropping what is left in it.
        heard.clear();
    }
    static std::string Heard() { return std::exchange(heard, ""); }

    EventSystem* events;
    SceneObject* list;
    // The list covers 300 to 700 by 50 to 450, the button 450 to 550 by 200 to 300, and the icon
    // 475 to 525 by 225 to 275. So inList meets the list alone, and outside meets nothing.
    const glm::vec2 icon{500, 250}, inList{350, 250}, outside{10, 10};
};

TEST_F(EventSystemTest, EventsReachTheNearestThatWantsThemInOrder) {
    // The icon has no handlers, so its events go up to the button. Entering is told to the button
    // and to the list, from the inside out, but the press stops at the button.
    Press(icon);
    EXPECT_EQ(Heard(), "button-enter list-enter button-press ");
    Release(icon);
    EXPECT_EQ(Heard(), "button-release button-click ");
    MoveTo(outside);
    EXPECT_EQ(Heard(), "button-exit list-exit ");

    Press(icon);
    // The button hears the release although the pointer is elsewhere, and it hears it before the
    // exits.
    Release(outside);
    EXPECT_EQ(Heard(), "button-enter list-enter button-press button-release button-exit list-exit ")
        << "released elsewhere: no click";
    Click(outside);
    EXPECT_EQ(Heard(), "");
}

TEST_F(EventSystemTest, ADragTakesThePressAway) {
    Press(icon);
    // Adding a number moves both coordinates, so this is about 7 units away and not yet a drag.
    // The next move, about 11 units away, is one. Had the drag begun here, its events would be
    // lost in the Heard() below and the check would fail.
    MoveTo(icon + 5.0f);
    Heard();
    // The button cannot be dragged, so the list above it takes over. The button is released first
    // and so is not left pressed.
    MoveTo(icon + 8.0f);
    EXPECT_EQ(Heard(), "button-release list-begin list-drag ");
    MoveTo(inList);
    EXPECT_EQ(Heard(), "list-drag button-exit ");
    Release(icon);
    EXPECT_EQ(Heard(), "list-end button-enter ") << "and no click";
}

TEST_F(EventSystemTest, EachFingerIsOnItsOwn) {
    // The fingers are 5 and 3, but the events carry 0 and 1, in the order in which they touched. A
    // finger that lifts also exits, whereas the mouse goes on hovering after a release.
    Press(inList, 5);
    Press(icon, 3);
    Release(inList, 5);
    Release(icon, 3);
    EXPECT_EQ(Heard(),
              "list-enter0 button-enter1 list-enter1 button-press1 list-exit0 "
              "button-release1 button-click1 button-exit1 list-exit1 ");
}

// A finger on the picture of another control means that one.
TEST_F(EventSystemTest, AFingerReachesASmallControlBesideIt) {
    SceneObject& panel = Make(R"({"UiRect": {"sizeDelta": [400, 200]}, "UiImage": {}, "children": {
        "small": {"UiRect": {"sizeDelta": [30, 30]}, "UiImage": {}, "Clicker": {}},
        "slider": {"UiRect": {"anchoredPosition": [-40, 0], "sizeDelta": [30, 30]}, "UiImage": {}, "Slider": {}},
        "next": {"UiRect": {"anchoredPosition": [40, 0], "sizeDelta": [30, 30]}, "UiImage": {}, "Clicker": {}}}})");
    const glm::vec2 small(500, 250);
    constexpr int kMouse = Input::kMouse;
    struct Case {
        glm::vec2 place;
        int pointer;
        const char* heard;
    };
    // Small covers 485 to 515 across and up to 265. A finger 15 above it still counts, one 25
    // above does not, and the mouse gets no such help. At 18 to the right the finger is 3 from
    // small and 7 from next; at 22 it is the other way round. At -26 it is on the slider, which
    // keeps the touch although it has no click to report.
    for (const auto& [place, pointer, clicked] : {Case{{0, 30}, 0, "small-click0 "},
                                                  {{0, 30}, kMouse, ""},
                                                  {{0, 40}, 0, ""},
                                                  {{18, 0}, 0, "small-click0 "},
                                                  {{-26, 0}, 0, ""},
                                                  {{22, 0}, 0, "next-click0 "},
                                                  {{26, 0}, 0, "next-click0 "},
                                                  {{26, 0}, kMouse, "next-click "}}) {
        engine.RunFrame(1);  // no quick second click
        Press(small + place, pointer);
        Release(small + place, pointer);
        EXPECT_EQ(Heard(), clicked) << place.x << " " << place.y << " by " << pointer;
    }
    // This covers from 275 upwards: the touched place at 280, but no part of small itself. A touch
    // meant for what lies on top must not slip through to a control beneath.
    Make(R"({"UiRect": {"anchoredPosition": [0, 100], "sizeDelta": [400, 150]}, "UiImage": {}})");
    Press(small + glm::vec2(0, 30), 0);
    Release(small + glm::vec2(0, 30), 0);
    EXPECT_EQ(Heard(), "") << "something lies over it";
    panel.Destroy();
}

TEST_F(EventSystemTest, NothingWorksWhileItIsOff) {
    Press(icon);
    Heard();
    // Switching the system off ends the press and the hover at once, so no component waits for a
    // release that would not come.
    events->SetEnabled(false);
    EXPECT_EQ(Heard(), "button-release button-exit list-exit ") << "nothing stays held";
    Click(icon);
    EXPECT_EQ(Heard(), "");
    events->SetEnabled(true);
    // The press was missed while the system was off, so this release brings the hover back but
    // neither a release nor a click.
    Release(icon);
    EXPECT_EQ(Heard(), "button-enter list-enter ");
}

// Players have seen only what their first click met.
TEST_F(EventSystemTest, TheSecondOfTwoQuickClicksIsNotForWhatHasJustComeUp) {
    constexpr const char* kButton = R"({"UiRect": {"sizeDelta": [100, 100]}, "UiImage": {},
        "Clicker": {}})";
    const auto clickTwice = [&](glm::vec2 first, glm::vec2 second, double pause, bool comesUp) {
        Heard();
        Click(first);
        // The new button lies over the first one in the same place, so the second click would land
        // on it. With comesUp false it is inactive, and the first button is met again.
        SceneObject& other = Make(kButton);
        other.name = "other";
        other.SetActive(comesUp);
        engine.RunFrame(pause);
        Click(second);
        other.DestroyNow();
        // A second goes by so that the first click of the next call does not count as the quick
        // second of this one.
        engine.RunFrame(1);
        const std::string all = Heard();
        return std::string(all.find("other-click") != all.npos ? "other" : "") +
               (all.rfind("button-click") != all.find("button-click") ? "again" : "");
    };
    EXPECT_EQ(clickTwice(icon, icon, 0.05, true), "");
    EXPECT_EQ(clickTwice(icon, icon, 0.3, true), "");
    EXPECT_EQ(clickTwice(icon, icon, 0.5, true), "other") << "he has seen it";
    EXPECT_EQ(clickTwice(icon, icon, 0.05, false), "again") << "the same button";
    const glm::vec2 beside = icon + glm::vec2(20, 0);
    EXPECT_EQ(clickTwice(icon, beside, 0.05, true), "other") << "he has moved there";
}

// Two taps of a finger never meet exactly the same spot.
TEST_F(EventSystemTest, NorIsThatOfTwoQuickTaps) {
    const auto tapAgain = [&](glm::vec2 beside) {
        Press(icon, 0);
        Release(icon, 0);
        SceneObject& other = Make(R"({"UiRect": {"sizeDelta": [400, 100]}, "UiImage": {},
            "Clicker": {}})");
        other.name = "other";
        // This drops what the first tap caused, so the result tells of the second tap alone.
        Heard();
        Press(icon + beside, 0);
        Release(icon + beside, 0);
        other.DestroyNow();
        engine.RunFrame(1);
        return Heard();
    };
    // This is about 32 units away and still counts as the same spot for a finger, while the mouse
    // needed only 20 to count as moved. The other button is 400 wide, so the tap 70 units away
    // lands on it too.
    EXPECT_EQ(tapAgain({25, 20}), "");
    EXPECT_EQ(tapAgain({70, 0}), "other-click0 ") << "he means something else";
}

TEST_F(EventSystemTest, NorForAnotherPrice) {
    auto& price =
        *Make(R"({"UiRect": {}, "Label": {"text": "10"}})", &Find(*list, "button")).Get<Label>();
    const auto clicks = [&] {
        Heard();
        Click(icon);
        return Heard().find("click") != std::string::npos;
    };
    EXPECT_TRUE(clicks());
    EXPECT_TRUE(clicks()) << "who wants another one";
    // The button is the same but says something new, so a quick click on it is held back like one
    // on a button that has just come up.
    price.SetText("15");
    EXPECT_FALSE(clicks());
    // This is about 28 units away, which for the mouse would be enough to reach a new button; a
    // changed label is not excused by moving.
    Click(icon + 20.0f);
    EXPECT_EQ(Heard().find("click"), std::string::npos) << "wherever he meets it";
    engine.RunFrame(0.4);
    EXPECT_TRUE(clicks());
}

TEST_F(EventSystemTest, KeysBelongToWhateverIsInFront) {
    constexpr const char* kScreen = R"({"UiRect": {}, "Striker": {},
        "children": {"drawer": {"UiRect": {}, "Striker": {}}}})";
    const auto strike = [&](Key key) {
        // Both events come in one frame, so the key is already up when the result is read. "world"
        // in the result means that the press was left for the game.
        engine.input.incoming = {{.kind = WindowEvent::Kind::KeyDown, .key = key},
                                 {.kind = WindowEvent::Kind::KeyUp, .key = key}};
        engine.RunFrame(1);
        return Heard() + (engine.input.Pressed(key) ? "world" : "");
    };
    EXPECT_EQ(strike(Key::Enter), "world");
    SceneObject& screen = Make(kScreen);
    screen.name = "screen";
    SceneObject& dialog = Make(kScreen);
    dialog.name = "dialog";
    SceneObject& drawer = Find(dialog, "drawer");
    EXPECT_EQ(strike(Key::Enter), "drawer-struck ");
    EXPECT_EQ(strike(Key::Escape), "drawer-escape ");
    EXPECT_EQ(strike(Key::Digit9), "world") << "nobody wants it";
    EXPECT_EQ(strike(Key::W), "world") << "it is held, not struck";
    drawer.SetActive(false);
    // With its drawer off, the dialog itself is in front; the screen behind it still hears
    // nothing.
    EXPECT_EQ(strike(Key::Enter), "dialog-struck ");
    events->SetEnabled(false);
    EXPECT_EQ(strike(Key::Enter), "dialog-struck ") << "as a cover that locks the others";
    events->SetEnabled(true);
    // The dialog moves behind the screen. Its own drawer is off, so the answer can only come from
    // the drawer of the screen.
    dialog.SetSiblingIndex(0);
    EXPECT_EQ(strike(Key::Escape), "drawer-escape ") << "that of the screen, which is drawn last";
}

TEST_F(EventSystemTest, MeetsOnlyWhatCanBeTouched) {
    SceneObject& cover = Make(R"({"UiRect": {"sizeDelta": [60, 60]}, "CanvasGroup": {},
        "children": {"front": {"UiRect": {"sizeDelta": [60, 60]}, "UiImage": {}}}})");
    const auto found = [&](glm::vec2 at) {
        Graphic* graphic = engine.ui.Find(at);
        return graphic ? graphic->Object().name : "nothing";
    };
    EXPECT_EQ(found(icon), "front");
    cover.Get<CanvasGroup>()->blocksTouches = false;
    EXPECT_EQ(found(icon), "icon");
    cover.Get<CanvasGroup>()->blocksTouches = true;
    Find(cover, "front").Get<Graphic>()->SetTouchable(false);
    EXPECT_EQ(found(icon), "icon");
    cover.SetActive(false);
    Find(*list, "button/icon").SetActive(false);
    EXPECT_EQ(found(icon), "button");
    // The quaternion holds cosine and sine of half the angle. 60 to the right becomes about 42 by
    // -42 within the list, inside the button's half width of 50. 45 by 45 becomes about 64 by 0,
    // which is past the button.
    list->transform.SetLocalRotation({0.9238795f, 0, 0, 0.3826834f});  // 45 degrees
    EXPECT_EQ(found(icon + glm::vec2(60, 0)), "button");
    EXPECT_EQ(found(icon + 45.0f), "list");
    // 300 along the turned axis is about 212 by 212 on the screen. This is beyond the list's half
    // width of 200, yet the button is still met there as long as the list has no mask.
    Find(*list, "button").Get<UiRect>()->SetAnchoredPosition({300, 0});
    EXPECT_EQ(found(icon + glm::vec2(212, 212)), "button");
    list->Add<Mask>();
    EXPECT_EQ(found({950, 490}), "nothing") << "cut off";
    EXPECT_FALSE(events->IsOverUi());
}

}  // namespace
}  // namespace grindle
