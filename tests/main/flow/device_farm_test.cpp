// A build that tests itself: in place of the login, with a service that says what.
#include <gtest/gtest.h>

#include "gameui/dialogs/basic_dialog.h"
#include "main/flow/start_up.h"
#include "main/program/game_program.h"
#include "peers/test_services.h"
#include "support/captured_log.h"
#include "support/environment.h"

namespace grindle {
namespace {

TEST(DeviceFarm, ABuildTestsItselfAndEnds) {
    const CapturedLog log;
    TestServices services;
    services.switches.Set("fixture=status:503,once");
    const Environment settings(
        {{"GRINDLE_DEBUG", "1"}, {"GRINDLE_DEVICE_FARM", services.web.Url() + "/fixture"}});
    GameProgram program({.signsIn = true}, MatchServices());
    program.scopes.App()->Get<StartUp>().ForceRestart();
    const auto waitFor = [&](const char* title) {
        BasicDialog* dialog = nullptr;
        for (int i = 0; i < 5000 && !dialog; ++i) {
            services.Work();
            program.engine.RunFrame(0.02);
            std::this_thread::sleep_for(std::chrono::microseconds(100));
            dialog = program.engine.scenes.FindFirst<BasicDialog>();
        }
        EXPECT_TRUE(dialog && dialog->titleTxt->Text() == title) << title;
        return dialog;
    };
    BasicDialog* trouble = waitFor("ERROR");
    ASSERT_TRUE(trouble);
    trouble->buttons[0]->Clicked.Dispatch(*trouble->buttons[0]);
    program.engine.RunFrame(1);
    program.engine.RunFrame(1);
    const BasicDialog* result = waitFor("Results sent");
    ASSERT_TRUE(result);
    EXPECT_EQ(result->bodyTxt->Text(), "numbers: 16.14272");
    ASSERT_EQ(services.farm.results.size(), 1u);
    EXPECT_NE(services.farm.results[0].find(R"("output":"16.14272")"), std::string::npos);
    program.engine.RunFrame(60);
    EXPECT_FALSE(program.engine.application.QuitAsked());
    program.engine.RunFrame(6);
    EXPECT_TRUE(program.engine.application.QuitAsked());
}

}  // namespace
}  // namespace grindle
