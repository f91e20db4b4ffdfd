/*
 * Drives the tutorial lightbox through a running UI and checks when it may come up, what can be
 * pressed while it is there and how it ends. A lightbox is started either by TryShow or by a
 * LightboxTutorial component in a prototype; frames are then run and the overlay is searched for
 * in the UI tree. Clicks go in as pointer events on a place, so what lies on top can stop them.
 */
#include "config/root/game_config.h"
#include "engine/ui/canvas/canvas_group.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/guidance/lightbox_tutorial_overlay.h"
#include "gameui/guidance/tutorial_lightbox.h"
#include "gameui/screens/front_end_post_match_display.h"
#include "gameui/support/game_ui_test.h"
#include "meta/profile/player_tutorial.h"
#include "meta/support/test_session.h"

namespace grindle {
namespace {

class LightboxTest : public GameUiTest {
  public:
    void OnClicked(ButtonSymbol& button) { clicked += button.Object().name + " "; }

  protected:
    LightboxTest() : session(data.Game.Data()) {
        session.Start();
        scope->Install([&] {
            scope->BindInstance(session.User());
            scope->BindSingle<FrontEndPostMatchDisplay>();
            scope->BindSingle<TutorialLightbox>();
        });
    }
    // "play" is what the data points out first, in the list that is scrolled.
    SceneObject& ShowScreen(const char* listPlace) {
        // The space is 900 high in a list of 300, so "play" starts out of sight and has to be
        // scrolled to. listPlace is put in as JSON, such as [0, 250], for the anchoredPosition of
        // "other".
        return *ui->AddPrototypeToHudFromAsset(Add("test/screen", std::string(R"({
            "extends": "ui/cover", "children": {
                "list": {"extends": "ui/scroll_list", "UiRect": {"sizeDelta": [400, 300]}, "children": {
                    "content": {"children": {
                        "space": {"UiRect": {"sizeDelta": [200, 900]}, "LayoutItem": {"preferred": [-1, 900]}},
                        "play": {"extends": "ui/button"}}}}},
                "other": {"extends": "ui/button", "UiRect": {"anchoredPosition": )") +
                                                                      listPlace + "}}}}"));
    }
    LightboxTutorialOverlay* Shown() {
        // Searched anew each time, because the overlay comes and goes between calls; null means
        // that none is there.
        return ui->GameUi().Object().FindFirst<LightboxTutorialOverlay>();
    }
    void Click(glm::vec2 place) {
        // Press and release each get a frame of their own: incoming is set anew for each, and
        // Run(0.05) makes one frame.
        for (const auto kind : {WindowEvent::Kind::PointerDown, WindowEvent::Kind::PointerUp}) {
            engine.input.incoming = {{kind, place, WindowEvent::kFirstFinger}};
            Run(0.05);
        }
    }

    TestSession session;
    std::string clicked;
};

TEST_F(LightboxTest, OnlyWhatIsLitCanBePressed) {
    SceneObject& screen = ShowScreen("[0, 250]");
    Run(0.1);
    auto& play = *screen.FindInChildren("play")->Get<ButtonSymbol>();
    auto& other = *screen.FindInChildren("other")->Get<ButtonSymbol>();
    for (ButtonSymbol* button : {&play, &other}) {
        button->Clicked.Add(Bind<&LightboxTest::OnClicked>(this));
    }

    auto& lightboxes = scope->Get<TutorialLightbox>();
    EXPECT_FALSE(lightboxes.TryShow("no-such-element", play));
    ASSERT_TRUE(lightboxes.TryShow("arena-1", play));
    EXPECT_FALSE(lightboxes.TryShow("arena-open-1", other)) << "one at a time";
    Run(0.1);
    const auto middle = [](const ButtonSymbol& button) {
        return glm::vec2(button.Object().transform.Position());
    };
    // The screen is 720 high, so 360 is its middle, and 150 is half the height of the list.
    EXPECT_LT(std::abs(middle(play).y - 360), 150) << "it was scrolled into sight";
    // A press on what is dark neither reaches the button nor ends the lightbox.
    Click(middle(other));
    EXPECT_EQ(clicked, "");
    ASSERT_TRUE(Shown());
    Click(middle(play));
    EXPECT_EQ(clicked, "play ");
    EXPECT_FALSE(Shown());
    EXPECT_FALSE(lightboxes.TryShow("arena-1", play)) << "it is learned";
    Click(middle(other));
    EXPECT_EQ(clicked, "play other ");
}

// A lightbox waits for dialogs and whatever else cannot wait: it would stand in front of them, and
// lead away.
TEST_F(LightboxTest, WaitsUntilItsButtonIsSeen) {
    // The lock is held while this handle lives. Closing the dialog is therefore not enough below;
    // the lightbox comes after the handle is dropped too.
    auto urgent = scope->Get<TutorialLightbox>().Lock.Retain();
    ui->ShowDialog("The season is over", "", "Good");
    ui->AddPrototypeToHudFromAsset(Add("test/tab", R"({
        "extends": "ui/button", "LightboxTutorial": {"buttonToHilight": ".", "stepElement": "arena-1"}})"));
    Run(1);
    EXPECT_FALSE(Shown());
    ui->Dialogs().CurrentDialog()->Close();
    Run(1);
    EXPECT_FALSE(Shown());
    urgent = nullptr;
    Run(1);
    EXPECT_TRUE(Shown());
}

// A button that is pointed out works at once, and what comes meanwhile is read first.
TEST_F(LightboxTest, WaitsForItsButtonAndMakesWay) {
    SceneObject& button =
        *ui->AddPrototypeToHudFromAsset(Add("test/tab", R"({"extends": "ui/button",
        "CanvasGroup": {"interactable": false}, "LightboxTutorial": {"buttonToHilight": ".", "stepElement": "arena-1"}})"));
    Run(1);
    EXPECT_FALSE(Shown()) << "it is still on its way in";
    button.Get<CanvasGroup>()->interactable = true;
    Run(0.5);
    ASSERT_TRUE(Shown());
    // Both conditions must hold. Shown() is used without a check, since the overlay is expected to
    // stay in the tree while a dialog covers it.
    const auto isInFront = [&] {
        return Shown()->sectionToStretch->Object().Active() &&
               !ui->Dialogs().CloseFromBackgroundLock.Unlocked();
    };
    EXPECT_TRUE(isInFront());
    BasicDialog* message = ui->ShowDialog("The season is over", "", "Good");
    Run(0.5);
    EXPECT_FALSE(isInFront());
    message->Close();
    Run(0.5);
    EXPECT_TRUE(isInFront());
}

// Whatever becomes of the button, nobody stays in the dark.
TEST_F(LightboxTest, ItEndsWithItsButton) {
    // Once the button is switched off, once it is moved 5000 away on a screen 720 high. The second
    // round can show "arena-1" again, as it is not learned without a press.
    for (const bool hides : {true, false}) {
        SceneObject& screen = ShowScreen("[0, 250]");
        Run(0.1);
        SceneObject& other = *screen.FindInChildren("other");
        ASSERT_TRUE(scope->Get<TutorialLightbox>().TryShow("arena-1", *other.Get<ButtonSymbol>()));
        Run(0.1);
        EXPECT_TRUE(Shown());
        if (hides) {
            other.SetActive(false);
        } else {
            other.Get<UiRect>()->SetAnchoredPosition({0, 5000});
        }
        Run(1.5);
        EXPECT_FALSE(Shown());
        // A lock left behind would keep later dialogs from closing by a click beside them.
        EXPECT_TRUE(ui->Dialogs().CloseFromBackgroundLock.Unlocked());
        screen.Destroy();
        Run(0.1);
    }
}

}  // namespace
}  // namespace grindle
