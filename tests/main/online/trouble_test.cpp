// Whatever the network does, the player is in his match, or reads what happened next to a button
// that works.
#include <gtest/gtest.h>

#include <deque>

#include "main/online/online_game.h"
#include "match/ending/round_ending_screen.h"
#include "simulation/core/world.h"
#include "support/captured_log.h"
#include "support/run_apart.h"

namespace grindle {
namespace {

// A service that has one answer for everybody.
struct OneAnswer : IMultiplayerMatchmaking {
    explicit OneAnswer(RoomResult result) { answer->result = result, answer->completed = true; }

    std::shared_ptr<const MultiplayerRoomsResult> GetRooms() override { return nullptr; }
    std::shared_ptr<const MultiplayerRoomResult> CreateRoom(const CreateRoomInfo&) override {
        return answer;
    }
    std::shared_ptr<const MultiplayerRoomResult> JoinRoom(const JoinRoomInfo&) override {
        ++timesAsked;
        return answer;
    }
    bool ForceRejoinRoom(const MatchJoinInfoTO&) override { return false; }
    void Disconnect() override {}
    void Stop() override {}
    IInputSyncWriter* FrameSync() override { return nullptr; }
    RoomPtr CurrentRoom() override { return nullptr; }
    std::string RegionString() const override { return {}; }

    const std::shared_ptr<MultiplayerRoomResult> answer = std::make_shared<MultiplayerRoomResult>();
    int timesAsked = 0;
};

TEST(Trouble, WithoutAMatchThereIsAnotherTry) {
    TestServices services;
    OnlineGame game(services, "ann");
    const std::pair<RoomResult, const char*> cases[] = {
        {RoomResult::Full, "Game is now full"},
        {RoomResult::Unavailable, "Game is no longer available"},
        {RoomResult::ServerError, "Problem connecting to server. Please try again later."},
        {RoomResult::FailedDueToConnection, "Could not join, please check your connection."},
    };
    for (const auto& [result, sentence] : cases) {
        SCOPED_TRACE(sentence);
        OneAnswer matchmaking(result);
        MatchFinder finder(game.program, matchmaking);
        game.Find(finder);
        const auto sees = [&] {
            finder.Enter();
            return game.Dialog() != nullptr;
        };
        ASSERT_TRUE(game.RunUntil(sees));
        EXPECT_EQ(game.Dialog()->bodyTxt->Text(), sentence);
        game.Run(0.5);
        game.Press(*game.Dialog()->buttons[0]);
        EXPECT_EQ(matchmaking.timesAsked, 2);
        game.Ui().Dialogs().CloseAllDialogs();
        game.Run(0.5);
    }
}

TEST(Trouble, LessonsNeedNoStrangers) {
    TestServices services;
    OnlineGame game(services, "ann");
    OneAnswer matchmaking(RoomResult::Full);
    MatchFinder finder(game.program, matchmaking);
    for (const auto& [level, asked] : {std::pair("learn-zones", 0), {"scrapyard", 1}}) {
        game.Find(finder, level);
        EXPECT_EQ(matchmaking.timesAsked, asked) << level;
    }
}

// The player and a relay that goes away. A step is what happens to him next.
struct Player {
    using Step = void (Player::*)();

    explicit Player(const std::vector<Step>& steps) {
        for (const Step step : steps) (this->*step)();
    }
    void Search() { game.Find(finder); }
    void Enter() {
        game.RunUntil([&] { return (match = finder.Enter()) != nullptr; });
    }
    void Play() { game.Run(1); }
    void End() { match->World().End(); }
    void Minimise() { game.program.engine.application.Paused.Dispatch(true); }
    void ComeBack() { game.program.engine.application.Paused.Dispatch(false); }
    void LoseRelay() { services.switches.Set("relay=hang-up"); }

    // What he reads, and where one press on the first button leads him.
    std::string ReadAndPress() {
        const auto mayAct = [&] { return !game.Ui().InteractionLocked(); };
        RoundEndingScreen* result = nullptr;
        const auto sees = [&] {
            finder.Enter();
            result = game.Ui().HudLayer().FindFirst<RoundEndingScreen>();
            return (result || game.Dialog()) && mayAct();
        };
        if (!game.RunUntil(sees, 40)) return "nothing";
        game.Run(1);
        services.switches.Set("relay=");
        const std::string text = result ? "the result" : game.Dialog()->bodyTxt->Text();
        game.Press(result ? *result->nextButton : *game.Dialog()->buttons[0]);
        if (game.timesLeft + game.timesNext == 0) Enter();
        return text + (game.timesLeft   ? " > leaves"
                       : game.timesNext ? " > another match"
                       : match          ? " > plays"
                                        : " > nothing");
    }

    TestServices services;
    OnlineGame game{services, "ann"};
    MatchFinder finder{game.program, game.program.Matchmaking()};
    LevelScene* match = nullptr;
};

TEST(Trouble, OfTheRelayIsToldAndLeadsOn) {
    const CapturedLog log;
    using P = Player;
    struct Case {
        std::vector<Player::Step> steps;
        const char* outcome;
    };
    const Case cases[] = {
        {{&P::LoseRelay, &P::Search}, "Match ended. > plays"},
        {{&P::Search, &P::Enter, &P::LoseRelay}, "Disconnected from server. > leaves"},
        {{&P::Search, &P::Enter, &P::Play, &P::LoseRelay}, "Disconnected from server. > leaves"},
        {{&P::Search, &P::Enter, &P::Play, &P::Minimise, &P::LoseRelay, &P::ComeBack},
         "Disconnected from server. > leaves"},
        {{&P::Search, &P::Enter, &P::Play, &P::End, &P::Minimise, &P::LoseRelay, &P::ComeBack},
         "the result > another match"},
    };
    // All at once, because each of them waits for a connection to time out.
    std::deque<RunApart> players;
    for (const Case& c : cases) {
        players.emplace_back([&] { return Player(c.steps).ReadAndPress(); });
    }
    for (size_t i = 0; i < players.size(); ++i) EXPECT_EQ(players[i].Result(), cases[i].outcome);
}

}  // namespace
}  // namespace grindle
