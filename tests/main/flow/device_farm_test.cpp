// A build that tests itself: in place of the login, with a service that says what.
#include <gtest/gtest.h>

#include "main/support/online_game.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// Follows one run from a failed start over a second try to the sent result and the end of the
// program.
TEST(DeviceFarm, ABuildTestsItselfAndEnds) {
    const CapturedLog log;
    TestServices services;
    // The first request is answered with 503 and later ones normally, so the error dialog comes
    // once and trying again succeeds.
    services.switches.Set("fixture=status:503,once");
    // Stands before the game is made and, being declared earlier, is destroyed after it.
    const Environment settings(
        {{"GRINDLE_DEBUG", "1"}, {"GRINDLE_DEVICE_FARM", services.web.Url() + "/fixture"}});
    OnlineGame game(services);
    game.speed = 20;
    // Takes the first BasicDialog that appears, whatever its title. A wrong title fails the test
    // but still returns the dialog; null means that none came.
    const auto waitFor = [&](const char* title) {
        BasicDialog* dialog = nullptr;
        game.RunUntil([&] { return (dialog = game.Find<BasicDialog>()) != nullptr; });
        EXPECT_TRUE(dialog && dialog->titleTxt->Text() == title) << title;
        return dialog;
    };
    BasicDialog* trouble = waitFor("ERROR");
    ASSERT_TRUE(trouble);
    trouble->buttons[0]->Clicked.Dispatch(*trouble->buttons[0]);
    // Two frames for the old dialog to go. Otherwise waitFor, which takes any BasicDialog, could
    // find the error again.
    game.engine.RunFrame(1);
    game.engine.RunFrame(1);
    const BasicDialog* result = waitFor("Results sent");
    ASSERT_TRUE(result);
    EXPECT_EQ(result->bodyTxt->Text(), "numbers: 16.14272");
    // The failed first try must not have sent a result of its own.
    ASSERT_EQ(services.farm.results.size(), 1u);
    EXPECT_NE(services.farm.results[0].find(R"("output":"16.14272")"), std::string::npos);
    // The result stays readable for a while: after a step of 60 the program has not asked to quit,
    // after 6 more it has.
    game.engine.RunFrame(60);
    EXPECT_FALSE(game.engine.application.QuitAsked());
    game.engine.RunFrame(6);
    EXPECT_TRUE(game.engine.application.QuitAsked());
}

}  // namespace
}  // namespace grindle
