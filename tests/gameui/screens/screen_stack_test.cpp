/*
 * Checks ScreenStack by its visible result: which screens lie in Contents, which are hidden, where
 * they are and which changes were announced. The fixture builds a stack 1000 by 700 and two plain
 * screens. It writes both the layout and the announcements as text, so one comparison covers
 * order, visibility and place.
 */
#include "gameui/screens/screen_stack.h"

#include "gameui/support/game_ui_test.h"

namespace grindle {
namespace {

class PlainScreen : public ScreenBase {};

class ScreenStackTest : public GameUiTest {
  protected:
    ScreenStackTest() {
        prototypes.Register<PlainScreen>();
        // Contents is 700 - 150 = 550 high and sits 25 low, which leaves 50 below and 100 above. A
        // screen with TakeTopBar gets those 100 as well: 650.
        Add("stack", R"({"UiRect": {"sizeDelta": [1000, 700]}, "ScreenStack": {}, "children": {
            "Contents": {"UiRect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, -150],
                "anchoredPosition": [0, -25]}}}})");
        stack = engine.Instantiate(*prototypes.Find("stack"), &top, scope.get()).Get<ScreenStack>();
        scope->Get<ScreenChangedSignal>().Add(Bind<&ScreenStackTest::OnScreenChanged>(this));
    }
    void OnScreenChanged(const ScreenInfo& info) { trail += info.ScreenName + " "; }
    // Where each screen is, from the lowest up: "a@-700"; those that are hidden in brackets.
    std::string Screens() const {
        std::string text;
        for (const SceneObject* screen : stack->Contents->Object().Children()) {
            const glm::vec3 place = screen->transform.Local().position;
            text += screen->Active() ? screen->name : "(" + screen->name + ")";
            // A zero offset is left out and fractions are cut, so -677.9 reads as "@y-677".
            if (place.x != 0) text += "@x" + std::to_string(static_cast<int>(place.x));
            if (place.y != 0) text += "@y" + std::to_string(static_cast<int>(place.y));
            text += " ";
        }
        return text;
    }

    ScreenStack* stack = nullptr;
    std::string trail;
    const ScenoAsset* a = Add("a", R"({"UiRect": {}, "PlainScreen": {"TakeTopBar": true}})");
    const ScenoAsset* b = Add("b", R"({"UiRect": {}, "PlainScreen": {}})");
};

TEST_F(ScreenStackTest, TheOneBelowComesBackWithItsRoom) {
    ScreenBase* first = stack->SetScreen(a);
    EXPECT_EQ(stack->SetScreen(a), first);
    EXPECT_EQ(stack->Contents->Size().y, 650);  // 50 are left below
    stack->AddScreen(b);
    EXPECT_EQ(Screens(), "(a) b ");
    stack->RemoveScreen(ScreenOutroDirection::Instant);
    engine.RunFrame(0.01);
    EXPECT_EQ(Screens(), "a ");
    stack->RemoveScreen(ScreenOutroDirection::Instant);  // never the last
    EXPECT_EQ(stack->GetScreenCount(), 1u);
    // A screen that is gone can be opened again.
    stack->SetScreen(b);
    // Opening, adding, coming back and opening again each give one entry. Setting the screen that
    // is already on top and removing the last one give none.
    EXPECT_EQ(trail, "a b a b ");
}

TEST_F(ScreenStackTest, OnlyTheTopOneIsSeenLeaving) {
    stack->SetScreen(a);
    stack->AddScreen(b);
    stack->SetScreen(a, true);
    engine.RunFrame(0.01);
    Run(0.4);
    // The old "a" under "b" has gone unseen; "b" slides down behind the new "a", and a little
    // later it is gone too.
    EXPECT_EQ(Screens(), "b@y-677 a ");
    Run(0.2);
    EXPECT_EQ(Screens(), "a ");
    EXPECT_EQ(stack->SetScreen(nullptr), nullptr);
    EXPECT_EQ(stack->GetScreenCount(), 1u);
}

}  // namespace
}  // namespace grindle
