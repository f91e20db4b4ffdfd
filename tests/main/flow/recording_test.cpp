#include <gtest/gtest.h>

#include "gameui/dialogs/basic_dialog.h"
#include "main/program/match_setup.h"
#include "main/support/home.h"
#include "match/level_scene.h"

namespace grindle {
namespace {

// A recording would end differently by newer data, and nobody would know why.
TEST(Recording, IsShownByTheVersionThatHasMadeIt) {
    Home player;
    ASSERT_TRUE(player.Wait<MainMenu>());
    const auto recording = MakeSetup("scrapyard", 5);
    recording->cmsVersion = "older";
    player.Get<LoadReplaySignal>().Dispatch(recording);
    const auto* dialog = player.Wait<BasicDialog>();
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->bodyTxt->Text(),
              "This match was recorded with another version of the game, and would end differently "
              "now.");
    player.Get<LoadReplaySignal>().Dispatch(MakeSetup("scrapyard", 5));
    EXPECT_TRUE(player.Wait<LevelScene>());
}

}  // namespace
}  // namespace grindle
