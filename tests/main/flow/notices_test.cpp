/*
 * Checks when a notice given to MetaUi shows up as a dialog in the menu. It has to outlast a
 * change of scene and a new session until a button closes it, and it has to wait while the
 * lightbox is locked.
 */
#include <gtest/gtest.h>

#include "app/signals/scene_signals.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/guidance/tutorial_lightbox.h"
#include "main/support/home.h"
#include "meta/meta_ui.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

TEST(Notices, ComeAgainUntilTheyAreClosed) {
    const CapturedLog log;
    Home player;
    player.Get<MetaUi>().TellInMenu({"", "Read this.", "Continue"});
    // Compares the text too, so that another BasicDialog is not taken for the notice.
    const auto find = [&]() -> BasicDialog* {
        auto* dialog = player.Find<BasicDialog>();
        return dialog && dialog->bodyTxt->Text() == "Read this." ? dialog : nullptr;
    };
    ASSERT_TRUE(player.RunUntil(find));
    player.Get<LoadMainMenuSignal>().Dispatch();
    EXPECT_TRUE(player.RunUntil([&] { return !find(); }));
    ASSERT_TRUE(player.RunUntil(find)) << "another scene";
    player.Begin();
    player.Run(0.1);
    ASSERT_TRUE(player.RunUntil(find)) << "another session";
    player.Run(1);
    player.Press(*find()->buttons[0]);
    player.Run(1);
    player.Get<LoadMainMenuSignal>().Dispatch();
    player.Run(5);
    EXPECT_FALSE(find());
}

// The time for the next match runs out meanwhile.
TEST(Notices, DoNotComeInFrontOfTheOfferToPlayOnTogether) {
    const CapturedLog log;
    Home player;
    ASSERT_TRUE(player.Wait<MainMenu>());
    // The lock holds as long as this handle lives. Setting it to null below releases it, and only
    // then may the dialog appear.
    auto offer = player.Get<TutorialLightbox>().Lock.Retain();
    player.Get<MetaUi>().TellInMenu({"", "Read this.", "Continue"});
    player.Run(2);
    EXPECT_FALSE(player.Find<BasicDialog>());
    offer = nullptr;
    EXPECT_TRUE(player.Wait<BasicDialog>(2));
}

}  // namespace
}  // namespace grindle
