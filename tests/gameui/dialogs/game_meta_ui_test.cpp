/*
 * Checks the questions, messages and waiting dialogs of MetaUi. Ask writes each answer into a
 * string, so a missing or doubled one is seen as well as a wrong one. The last test queues work
 * with WhenMenuOpens and lets a routine on a menu component pop it, where an entry holds up the
 * queue until it calls its Done.
 */
#include "gameui/dialogs/game_meta_ui.h"
#include "config/ui/common.h"

#include "gameui/dialogs/basic_dialog.h"
#include "gameui/screens/front_end_post_match_display.h"
#include "gameui/support/game_ui_test.h"

namespace grindle {
namespace {

class GameMetaUiTest : public GameUiTest {
  protected:
    GameMetaUiTest() {
        scope->Install([&] { InstallSessionUi(*scope); });
        metaUi = &scope->Get<MetaUi>();
    }
    void Ask() {
        metaUi->Ask({"Buy it?", "It costs much.", "Yes", "No"},
                    [this](bool yes) { answers += yes ? "yes " : "no "; });
    }
    BasicDialog& Dialog() { return dynamic_cast<BasicDialog&>(*ui->Dialogs().CurrentDialog()); }

    MetaUi* metaUi = nullptr;
    std::string answers;
};

TEST_F(GameMetaUiTest, EveryQuestionHasOneAnswer) {
    const struct {
        const char* how;
        // The lambdas capture nothing, which lets them become plain function pointers.
        void (*end)(GameUiDialogs& dialogs, BasicDialog& dialog);
        const char* answer;
    } kCases[] = {
        {"yes", [](auto&, auto& dialog) { dialog.buttons[0]->OnClick({}); }, "yes "},
        {"no", [](auto&, auto& dialog) { dialog.buttons[1]->OnClick({}); }, "no "},
        {"a click beside it", [](auto&, auto& dialog) { dialog.CloseFromBackground(); }, "no "},
        {"all dialogs close", [](auto& dialogs, auto&) { dialogs.CloseAllDialogs(); }, "no "},
        {"the scene ends", [](auto&, auto& dialog) { dialog.Object().DestroyNow(); }, "no "},
    };
    for (const auto& [how, end, answer] : kCases) {
        answers.clear();
        Ask();
        // The dialog gets time to come in before it is ended, and then the answer gets time to
        // arrive.
        Run(0.3);
        end(ui->Dialogs(), Dialog());
        Run(0.3);
        EXPECT_EQ(answers, answer) << how;
    }
}

TEST_F(GameMetaUiTest, EscapeIsEnoughForAMessage) {
    int read = 0;
    metaUi->Tell({"Guilds", "This guild is full.", "Continue"}, [&read] { ++read; });
    Run(0.3);
    Dialog().CloseFromEscKey();
    Run(0.3);
    EXPECT_FALSE(ui->Dialogs().HasDialog());
    EXPECT_EQ(read, 1);
}

TEST_F(GameMetaUiTest, WhatCannotBeAskedIsANo) {
    const_cast<GameConfig&>(data.Game.Data()).uiFrontEnd->common->basicDialog_id = "nowhere";
    Ask();
    // No frame has run: the answer comes from within Ask.
    EXPECT_EQ(answers, "no ");
}

// A dialog that fails is passed over, and all of them end with the menu.
TEST_F(GameMetaUiTest, WhatWaitsForTheMenuComesOneAfterTheOther) {
    std::vector<MetaUi::Done> done;
    // Keeps the callback instead of calling it, so the entry stays open until the test ends it.
    const auto wait = [&](MetaUi::Done one) { done.push_back(std::move(one)); };
    metaUi->WhenMenuOpens(wait);
    metaUi->WhenMenuOpens([](const MetaUi::Done&) { throw Error("no such match"); });
    for (int i = 0; i < 2; ++i) metaUi->WhenMenuOpens(wait);
    auto& waiting = scope->Get<FrontEndPostMatchDisplay>();
    auto& menu = engine.Create("menu").Add<Component>();
    menu.StartRoutine(waiting.PopAllQueuesTask(&menu));
    Run(0.2);
    ASSERT_EQ(done.size(), 1u);
    // Empties the log, so that what is found next was written after this point.
    log.Take();
    done[0]();
    Run(0.2);
    EXPECT_NE(log.Take().find("no such match"), std::string::npos);
    // The second entry threw, so the third was started without a call from the test.
    ASSERT_EQ(done.size(), 2u);
    menu.Object().Destroy();
    Run(0.1);
    done[1]();
    Run(0.2);
    // The menu was gone when the third ended, so the fourth stays queued.
    EXPECT_EQ(done.size(), 2u);
    EXPECT_FALSE(waiting.Empty()) << "the next menu shows it";
}

}  // namespace
}  // namespace grindle
