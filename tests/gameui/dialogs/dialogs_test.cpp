/*
 * Drives dialogs frame by frame through opening, covering and closing, and checks their fades,
 * callbacks and clicks. Open adds a prototype and shows it at once; Seen then tells how many are
 * still active in the dialog layer, fading ones included. Time moves only through Run and
 * RunFrame, so a check right after Close sees the dialog before any frame of its fade.
 */
#include "gameui/dialogs/animated_closable_dialog.h"

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/ui_image.h"
#include "gameui/support/game_ui_test.h"

namespace grindle {
namespace {

class DialogsTest : public GameUiTest {
  protected:
    template <class T = BaseDialog>
    T& Open(const std::string& id, const std::string& prototype) {
        // The id also becomes the object's name, and the prototype needs a component T, which is
        // what is returned.
        return *ui->AddDialogPrototypeFromAsset<T>(Add(id, prototype));
    }
    size_t Seen() const {
        size_t seen = 0;
        for (const SceneObject* dialog : ui->GameUi().DialogLayer().Children()) {
            seen += dialog->Active();
        }
        return seen;
    }
    const SceneObject& Background() const { return *ui->Dialogs().background; }

    static constexpr const char* kPlain = R"({"UiRect": {}, "BaseDialog": {}})";
};

TEST_F(DialogsTest, ComeAndGoWithTheirBackgroundAndTakeNoInputOnTheWayOut) {
    BaseDialog& dialog = Open("plain", kPlain);
    const auto& group = *dialog.Object().Get<CanvasGroup>();
    engine.RunFrame(0.01);
    EXPECT_LT(group.alpha, 0.2f);
    EXPECT_LT(Background().Get<CanvasGroup>()->alpha, 0.2f);
    Run(0.25);
    EXPECT_EQ(group.alpha, 1);
    EXPECT_EQ(Background().Get<CanvasGroup>()->alpha, 1);
    dialog.Close();
    // Input stops with Close itself, before a frame of the fade has run.
    EXPECT_FALSE(group.interactable);
    Run(0.1);
    EXPECT_EQ(Seen(), 1u);
    Run(0.15);
    EXPECT_EQ(Seen(), 0u);
    EXPECT_FALSE(Background().Active());
}

TEST_F(DialogsTest, LetGoOnTheWayInTheyOnlyFadeOut) {
    BaseDialog& dialog = Open("plain", kPlain);
    Run(0.05);
    const auto& group = *dialog.Object().Get<CanvasGroup>();
    // The fade out starts from this partial alpha and may not rise above it.
    const float reached = group.alpha;
    dialog.Close();
    while (Seen()) {
        EXPECT_LE(group.alpha, reached);
        engine.RunFrame(0.01);
    }
    Open("never_seen", kPlain).Close();
    engine.RunFrame(0.01);
    EXPECT_EQ(Seen(), 0u);
}

TEST_F(DialogsTest, HiddenOnesEndWithoutComingBackWhenAllAreClosed) {
    Open("below", kPlain);
    Run(0.3);
    Open("top", kPlain);
    Run(0.3);
    ui->Dialogs().CloseAllDialogs();
    // The top one still fades; the hidden one must not show up in its place.
    EXPECT_EQ(Seen(), 1u);
    Run(0.3);
    EXPECT_FALSE(ui->Dialogs().HasDialog());
}

// A show is awaited by somebody: it must begin, and go on whatever comes in front of it.
TEST_F(DialogsTest, WhatIsHiddenOnItsWayInArrivesWhenItIsSeen) {
    struct Arriving : BaseDialog {
        int arrivals = 0;
        void OnTransitionedIn() override { ++arrivals; }
    };
    // The prototype names Arriving, so the type has to be known before Open.
    prototypes.Register<Arriving>();
    auto& below = Open<Arriving>("below", R"({"UiRect": {}, "Arriving": {}})");
    Run(0.05);
    BaseDialog& top = Open("top", kPlain);
    Run(0.5);
    // Half a second would do for the transition, but no arrival is counted while another dialog
    // covers it.
    EXPECT_EQ(below.arrivals, 0);
    top.Close();
    Run(0.5);
    EXPECT_EQ(below.arrivals, 1);
}

TEST_F(DialogsTest, ClicksBesideThemCloseUnlessTheyWouldSkipSomething) {
    const auto clickBeside = [&] { ui->Dialogs().CurrentDialog()->CloseFromBackground(); };
    BaseDialog& plain = Open("plain", kPlain);
    const auto lock = ui->Dialogs().CloseFromBackgroundLock.Retain();
    clickBeside();
    EXPECT_FALSE(plain.IsClosed());
    lock->Release();
    clickBeside();
    EXPECT_TRUE(plain.IsClosed());

    int calls = 0;
    // The two callbacks add different amounts, so the final 1 proves that Yes was not run: 10 or
    // 11 would show it.
    BasicDialog* question = ui->ShowDialog("Sure?", "", "Yes", [&] { calls += 10; });
    question->AddButton("No");
    question->AddButton("There is no third button");
    const auto colourOf = [&](int button) {
        return question->buttons[button]->Object().Get<UiImage>()->GetColour();
    };
    EXPECT_FALSE(colourOf(0) == colourOf(1));  // Yes does something, No does not
    // With a callback on a button the question stays open until the background has a callback too.
    clickBeside();
    EXPECT_FALSE(question->IsClosed());
    question->SetBackgroundClickedCallback([&] { ++calls; });
    clickBeside();
    EXPECT_TRUE(question->IsClosed());
    EXPECT_EQ(calls, 1);
}

// A second click on the background would close at once what the first one has opened.
TEST_F(DialogsTest, TheSecondClickOfTwoIsNotMeantForTheBackground) {
    BasicDialog* dialog = ui->ShowDialog("Sure?", "", "Yes");
    dialog->SetCloseOnBackgroundClick();
    const auto click = [&] {
        // Goes through the button, not CloseFromBackground, since the delay is checked on that
        // way.
        ButtonSymbol& background = *ui->Dialogs().backgroundBtn;
        background.Clicked.Dispatch(background);
    };
    Run(0.3);
    // 0.3 s after opening is too soon; at 0.6 s the same click closes it.
    click();
    EXPECT_FALSE(dialog->IsClosed());
    Run(0.3);
    click();
    EXPECT_TRUE(dialog->IsClosed());
}

TEST_F(DialogsTest, AButtonClosesAndAnswersOnce) {
    int calls = 0;
    BasicDialog* question = ui->ShowDialog("Sure?", "", "Yes", [&] { ++calls; });
    Run(0.3);
    ButtonSymbol& yes = *question->buttons[0];
    yes.OnClick({});
    // The second click finds the dialog closed already and must not call back again.
    yes.OnClick({});
    EXPECT_TRUE(question->IsClosed());
    EXPECT_EQ(calls, 1);
}

TEST_F(DialogsTest, AnAnimatedOneGoesByItselfAlsoAfterItWasHidden) {
    constexpr const char* kShort = R"({"UiRect": {}, "AnimatedClosableDialog": {}})";
    Open<AnimatedClosableDialog>("first", kShort).StartAnimation();
    Run(0.5);
    Open<AnimatedClosableDialog>("second", kShort).StartAnimation();
    // The second one ends within 1.3 s and uncovers the first, which was interrupted at 0.5 s and
    // needs no new StartAnimation.
    Run(1.3);
    EXPECT_EQ(ui->Dialogs().CurrentDialog()->Object().name, "first");
    Run(1.3);
    EXPECT_FALSE(ui->Dialogs().HasDialog());
}

}  // namespace
}  // namespace grindle
