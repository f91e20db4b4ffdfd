// A player watches a mate's match, which comes to him in pieces of a recording that grows.
#include <gtest/gtest.h>

#include "gameui/transitions/give_up_button.h"
#include "main/support/online_game.h"
#include "main/online/seat.h"
#include "main/program/match_setup.h"
#include "simulation/core/world.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

struct Watching : testing::Test {
    static constexpr double kSpeed = 5;
    static constexpr int kFramesASecond = 15;

    Watching() { game.speed = kSpeed; }

    void Watch() {
        ASSERT_TRUE(game.ReachMenu());
        room->id = mate.Open(*MakeSetup("scrapyard", 1), game.profile);
        WatchAgain();
    }
    void WatchAgain() {
        game.Get<LoadLevelSignal>().Dispatch(LoginMode::Spectate, {}, room);
        ASSERT_TRUE(game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; }));
    }
    // Seconds of the match.
    void Pass(double seconds) { game.Run(seconds / kSpeed); }
    int Frame() { return game.Find<LevelScene>()->World().Frame(); }
    double SecondsBehind() {
        const auto described = services.matches.Answer("/replay/" + room->id, "");
        const auto match = TesselJson::Deserialize<ReplayMatchResponse>(*described);
        return match->files - double(Frame()) / kFramesASecond;  // a file is a second
    }

    const CapturedLog log{LogLevel::Error};
    TestServices services{0, kSpeed};
    OnlineGame game{services};
    Seat mate{services};
    const RoomPtr room = std::make_shared<MultiplayerRoom>();
};

TEST_F(Watching, AMatchWithoutFramesCanBeLeft) {
    services.matches.isDeaf = true;
    Watch();
    const auto isOffered = [&] {
        const auto* cover = game.Find<GiveUpButton>();
        return cover && cover->button->Object().Active();
    };
    ASSERT_TRUE(game.RunUntil(isOffered, 5));
    game.Press(*game.Find<GiveUpButton>()->button);
    EXPECT_TRUE(game.RunUntil([&] { return game.Find<MainMenu>() != nullptr; }, 5));
    EXPECT_FALSE(game.Dialog()) << "he knows why he is here";
}

TEST_F(Watching, WhoWasHeldUpCatchesUp) {
    Watch();
    Pass(20);
    EXPECT_LT(SecondsBehind(), 6);
    for (const bool isOver : {false, true}) {
        SCOPED_TRACE(isOver);
        services.switches.Set("recorded=status:503");
        Pass(25);
        if (isOver) mate.Tell(InputSyncConsts::REQUEST_END_GAME, {0});
        EXPECT_GT(SecondsBehind(), 20);
        services.switches.Set("recorded");
        Pass(30);
        EXPECT_LT(SecondsBehind(), 6);
        if (isOver) break;
        const int frame = Frame();
        Pass(10);
        EXPECT_NEAR(Frame() - frame, 10 * kFramesASecond, 2 * kFramesASecond) << "and no faster";
    }
}

TEST_F(Watching, AMatchThatIsOverTakesAsLongAsItDid) {
    Watch();
    Pass(60);
    mate.Tell(InputSyncConsts::REQUEST_END_GAME, {0});
    game.Get<LoadMainMenuSignal>().Dispatch();
    ASSERT_TRUE(game.ReachMenu());
    WatchAgain();
    ASSERT_TRUE(game.RunUntil([&] { return Frame() > 0; }));
    const int frame = Frame();
    Pass(15);
    EXPECT_NEAR(Frame() - frame, 15 * kFramesASecond, kFramesASecond);
}

}  // namespace
}  // namespace grindle
