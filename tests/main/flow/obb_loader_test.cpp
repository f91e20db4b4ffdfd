// The large file that a store should have delivered, fetched by the start that misses it.
#include <gtest/gtest.h>

#include "gameui/dialogs/error_dialog.h"
#include "main/support/online_game.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

TEST(ExpansionFile, IsFetchedBeforeTheLogin) {
    const CapturedLog log;
    TestServices services;
    // Declared before the games, so the folder outlives them. Both starts share it.
    const TemporaryFolder folder;
    const auto file = folder.Path() / "main.1514.com.quenzel.grindle.obb";
    const Environment settings({{"GRINDLE_EXPANSION_URL", services.web.Url() + "/files/game"}});
    // Set before the game starts, so that its first attempt to fetch the file already fails.
    services.switches.Set("files=status:404");
    {
        OnlineGame game(services, folder.Path());
        ASSERT_TRUE(game.RunUntil([&] { return game.Find<ErrorDialog>() != nullptr; }));
        EXPECT_EQ(game.Find<ErrorDialog>()->messageTxt->Text().find(
                      "A part of the game could not be downloaded."),
                  0);
        // A failed download must leave nothing under the final name, as a later start could take
        // it for the whole file.
        EXPECT_FALSE(std::filesystem::exists(file));

        services.switches.Set("files=");
        game.Run(0.5);
        game.Press(*game.Find<ErrorDialog>()->closeBtn);
        EXPECT_TRUE(game.ReachMenu());
        EXPECT_GT(std::filesystem::file_size(file), 0);
    }
    // The server refuses again, so this start can reach the menu only with the file that the first
    // one left.
    services.switches.Set("files=status:404");
    OnlineGame game(services, folder.Path());
    EXPECT_TRUE(game.ReachMenu());
}

}  // namespace
}  // namespace grindle
