// Wishes that follow each other faster than they can be granted: the newest counts, and none breaks
// what another has begun.
#include <gtest/gtest.h>

#include <random>

#include "gameui/dialogs/error_dialog.h"
#include "main/support/online_game.h"
#include "simulation/core/world.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

class Impatient {
  public:
    explicit Impatient(unsigned seed) : random_(seed) { game.speed = 8; }

    // Makes a wish, and returns its name.
    const char* Wish() {
        struct Kind {
            const char* name;
            void (*grant)(OnlineGame& game);
        };
        static constexpr Kind kKinds[] = {
            {"menu", [](OnlineGame& game) { game.Get<LoadMainMenuSignal>().Dispatch(); }},
            {"search", [](OnlineGame& game) { game.Search(); }},
            {"search", [](OnlineGame& game) { game.Search(); }},
            {"practice",
             [](OnlineGame& game) {
                 const GameConfig& config = game.config.Game.Data();
                 game.Get<LoadLevelSignal>().Dispatch(
                     LoginMode::Offline, {.levelTemplate = config.GetLevelById("scrapyard")},
                     nullptr);
             }},
            {"end",
             [](OnlineGame& game) {
                 if (auto* match = game.Find<LevelScene>()) match->World().End();
             }},
            {"next", [](OnlineGame& game) { game.Get<NextMatchSignal>().Dispatch(); }},
            {"restart",
             [](OnlineGame& game) { game.scopes.App()->Get<RestartSignal>().Dispatch(); }},
        };
        const Kind& kind = kKinds[random_() % std::size(kKinds)];
        const bool isLoggedIn = game.scopes.HasSession() && game.Get<UserProfile>().IsLoaded();
        if (isLoggedIn) kind.grant(game);
        return kind.name;
    }
    // Waits for the last wish, mostly not long enough.
    void Wait() {
        const unsigned frames = random_() % 5 == 0 ? random_() % 400 : random_() % 60;
        for (unsigned i = 0; i < frames; ++i) game.Frame();
    }
    bool IsSomewhere() {
        const GameRootUI& ui = game.Ui();
        return !ui.Transitions().Transitioning() && !ui.InteractionLocked() &&
               (game.Find<MainMenu>() || game.Find<LevelScene>());
    }

  private:
    std::mt19937 random_;
    TestServices services_;

  public:
    OnlineGame game{services_};
};

class Wishes : public testing::TestWithParam<unsigned> {};
INSTANTIATE_TEST_SUITE_P(Seeds, Wishes, testing::Values(1, 2, 3));

TEST_P(Wishes, ReplaceEachOther) {
    CapturedLog log(LogLevel::Error);
    Impatient player(GetParam());
    ASSERT_TRUE(player.game.ReachMenu());
    std::string wishes;
    for (int i = 0; i < 50; ++i) {
        wishes.append(player.Wish()).append(" ");
        player.Wait();
    }
    EXPECT_TRUE(player.game.RunUntil([&] { return player.IsSomewhere(); })) << wishes;
    EXPECT_FALSE(player.game.Find<ErrorDialog>()) << wishes;
    EXPECT_EQ(log.Take(), "") << wishes;
}

}  // namespace
}  // namespace grindle
