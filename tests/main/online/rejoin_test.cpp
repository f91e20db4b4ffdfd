// Who is thrown out of a match finds back into it, or reads how it has ended.
#include <gtest/gtest.h>

#include <filesystem>

#include "app/features/game_features.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "foundation/text/base64.h"
#include "foundation/time/server_time.h"
#include "gameui/arenas/arena_panel_ui.h"
#include "gameui/screens/front_end_post_match_display.h"
#include "main/support/online_game.h"
#include "match/ending/next_match_join_ui.h"
#include "match/ending/next_match_waiting_dialog.h"
#include "match/ending/round_ending_screen.h"
#include "match/runtime/next_match_handler.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/match/player_active_match.h"
#include "meta/tournaments/player_tournaments.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/services/encoded_records.h"
#include "net/match/services/services.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/players/world_players.h"
#include "support/captured_log.h"
#include "support/temporary_folder.h"

namespace grindle {
namespace {

// What the player reads in front of the menu.
std::string Reads(OnlineGame& game) {
    BasicDialog* dialog = game.Dialog();
    return dialog ? dialog->bodyTxt->Text() : "";
}

// Finds a match against others, and waits until the way back is on the disk.
bool SearchMatch(OnlineGame& game) {
    game.Search();
    return game.RunUntil([&] { return game.Profile().ActiveMatch.MatchJoinInfo() != nullptr; }) &&
           game.RunUntil([&] { return !game.Get<UserProfile>().Dirty(); });
}

bool EnterMatch(OnlineGame& game) {
    if (!game.ReachMenu()) return false;
    game.Profile().Monies.SetTrophies(100);
    return SearchMatch(game);
}

// The same for somebody who has left his first lesson, and so has yet to take it.
bool EnterMatchAsNewcomer(OnlineGame& game) {
    if (!game.RunUntil([&] { return game.Find<LevelScene>() != nullptr; })) return false;
    game.Get<LoadMainMenuSignal>().Dispatch();
    return game.RunUntil([&] {
        return game.Find<MainMenu>() && !game.Ui().Transitions().Transitioning();
    }) && SearchMatch(game);
}

// Ends a match with Ann in it: after one with bots alone nobody would be asked whether he stays.
void EndMatchWithAnn(OnlineGame& game, int number = 99) {
    GameWorld& world = game.Find<LevelScene>()->World();
    world.Players->Join(WorldPlayerTO(), number, 2);
    world.End();
}

struct RejoinTest : testing::Test {
    // Plays until the program is killed: what counts is what was on the disk in that moment.
    void PlayAndGetKilled(bool (*enterMatch)(OnlineGame&) = EnterMatch) {
        const TemporaryFolder playing;
        OnlineGame client(services, playing.Path());
        ASSERT_TRUE(enterMatch(client));
        room = client.Profile().ActiveMatch.MatchJoinInfo()->roomId;
        account = client.Profile().Varnel();
        std::filesystem::copy(playing.Path(), disk.Path(),
                              std::filesystem::copy_options::recursive |
                                  std::filesystem::copy_options::overwrite_existing);
    }

    CapturedLog log;
    TestServices services;
    const TemporaryFolder disk;
    std::string room, account;
};

TEST_F(RejoinTest, InTimeThePlayerIsInHisMatchAgain) {
    PlayAndGetKilled();
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<LevelScene>() != nullptr; }));
    EXPECT_EQ(client.Find<LevelScene>()->World().Setup.Level.id, "scrapyard");
    EXPECT_EQ(client.Profile().ActiveMatch.MatchJoinInfo()->roomId, room);
    EXPECT_TRUE(client.RunUntil([&] { return client.Find<LevelScene>()->World().Frame() > 30; }));
}

TEST_F(RejoinTest, ANewcomerIsInHisMatchAgainBeforeHisFirstLesson) {
    PlayAndGetKilled(EnterMatchAsNewcomer);
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<LevelScene>() != nullptr; }));
    EXPECT_EQ(client.Find<LevelScene>()->World().Setup.Level.id, "scrapyard");
}

TEST_F(RejoinTest, ANewcomersLostMatchIsSettledBeforeHisFirstLesson) {
    PlayAndGetKilled(EnterMatchAsNewcomer);
    services.switches.Set("sync=newer:game");
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<LevelScene>() != nullptr; }));
    EXPECT_NE(client.Find<LevelScene>()->World().Setup.Level.id, "scrapyard");
    EXPECT_TRUE(client.Profile().ActiveMatch.IsSettled(room));
}

TEST_F(RejoinTest, ANewcomersMatchIsKeptAsLongAsNobodyKnowsItsEnd) {
    PlayAndGetKilled(EnterMatchAsNewcomer);
    services.switches.Set("sync=newer:game");
    services.switches.Set("room=status:503");
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<LevelScene>() != nullptr; }));
    client.Run(1);
    EXPECT_TRUE(client.Profile().ActiveMatch.IsKept());
    EXPECT_TRUE(client.Profile().ActiveMatch.IsIn(room));
}

// The player's friends play on, but he would see another match there.
TEST_F(RejoinTest, WithNewerDataHeReadsWhyHeCannotGoBack) {
    PlayAndGetKilled();
    services.switches.Set("sync=newer:game");
    OnlineGame client(services, disk.Path());
    EXPECT_TRUE(client.RunUntil([&] { return !Reads(client).empty(); }));
    EXPECT_EQ(
        Reads(client),
        "The game has newer data now, so you could not go back into your last match. It counts "
        "as left.");
    EXPECT_LT(client.Profile().Monies.Trophies(), 100);
}

// A relay that keeps the connection and says nothing leaves open whether the match is over.
TEST_F(RejoinTest, ADeafRelayCostsHimNothing) {
    PlayAndGetKilled();
    services.matches.isDeaf = true;
    OnlineGame client(services, disk.Path());
    client.speed = 5;
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<MainMenu>() != nullptr; }));
    client.speed = 1;
    EXPECT_TRUE(client.RunUntil([&] { return !Reads(client).empty(); }));
    EXPECT_EQ(Reads(client), "Could not join, please check your connection.");
    EXPECT_EQ(client.Profile().Monies.Trophies(), 100);
    ASSERT_TRUE(client.Profile().ActiveMatch.MatchJoinInfo());
    EXPECT_EQ(client.Profile().ActiveMatch.MatchJoinInfo()->roomId, room);
}

// A relay that hangs up says nothing about the match either.
TEST_F(RejoinTest, ALostRelayCostsHimNothing) {
    PlayAndGetKilled();
    services.switches.Set("relay=hang-up");
    OnlineGame client(services, disk.Path());
    client.scopes.App()->Get<GameFeatures>().Instance.Multiplayer_Override =
        MultiplayerMode::VexaSyncTcp;
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<MainMenu>() != nullptr; }));
    EXPECT_TRUE(client.RunUntil([&] { return !Reads(client).empty(); }));
    EXPECT_EQ(Reads(client), "Could not join, please check your connection.");
    EXPECT_EQ(client.Profile().Monies.Trophies(), 100);
    EXPECT_TRUE(client.Profile().ActiveMatch.IsKept());
}

// The relay lets nobody back in, but whoever finds matches still has a place for him there.
TEST_F(RejoinTest, WhatIsLostIsNotPlayedAgain) {
    PlayAndGetKilled();
    services.matches.CloseMatches();
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<MainMenu>() != nullptr; }));
    const int trophies = client.Profile().Monies.Trophies();
    EXPECT_LT(trophies, 100);
    EXPECT_TRUE(client.RunUntil([&] { return !Reads(client).empty(); }));
    client.Ui().Dialogs().CloseAllDialogs();
    client.RunUntil([&] { return !client.Dialog(); });
    client.Search();
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<LevelScene>() != nullptr; }))
        << Reads(client);
    EXPECT_NE(client.Get<IMultiplayerMatchmaking>().CurrentRoom()->id, room);
    EXPECT_EQ(client.Profile().Monies.Trophies(), trophies);
}

bool GoHome(OnlineGame& game) {
    game.Get<LoadMainMenuSignal>().Dispatch();
    return game.RunUntil(
        [&] { return game.Find<MainMenu>() && !game.Ui().Transitions().Transitioning(); });
}

// The match played alone has not counted, so the player goes on where he was.
TEST_F(RejoinTest, WhoHasPlayedAloneMeanwhileIsNotLockedOut) {
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(EnterMatch(client));
    const std::string left = client.Profile().ActiveMatch.MatchJoinInfo()->roomId;
    ASSERT_TRUE(GoHome(client));
    const LevelTemplate* yard = client.config.Game.Data().GetLevelById("scrapyard");
    client.Get<LoadLevelSignal>().Dispatch(LoginMode::Offline, {.levelTemplate = yard}, nullptr);
    ASSERT_TRUE(client.RunUntil([&] { return !client.Profile().ActiveMatch.MatchJoinInfo(); }));
    ASSERT_TRUE(GoHome(client));
    client.Search();
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<LevelScene>() != nullptr; }))
        << Reads(client);
    EXPECT_EQ(client.Get<IMultiplayerMatchmaking>().CurrentRoom()->id, left);
}

// Play leads back there, whatever map the arena shows.
TEST_F(RejoinTest, HisArenaSaysAsLongAsTheMatchMayGoOn) {
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(EnterMatch(client));
    ASSERT_TRUE(GoHome(client));
    const Label& line = *client.Find<ArenaPanelUi>()->countDownToLvlChangeTxt;
    EXPECT_EQ(line.Text(), "Your match may still go on");
    client.Get<ServerTime>().AddDebugMinutes(4);
    EXPECT_TRUE(client.RunUntil([&] { return line.Text().starts_with("NEXT MAP"); }));
}

// A ladder match that was left has cost a life already, so winning it would be for nothing.
TEST_F(RejoinTest, WhoHasLeftALadderMatchPlaysAnotherOne) {
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(client.ReachMenu());
    const GameConfig& config = client.config.Game.Data();
    PlayerTournaments& tournaments = client.Profile().Tournaments;
    ASSERT_EQ(tournaments.GetVisibleTournaments().size(), 1u);
    const auto play = [&]() -> std::string {
        const GameTypePackage ladder{.tournament = config.tournaments.front().Get(),
                                     .levelTemplate = config.GetLevelById("scrapyard")};
        client.Get<LoadLevelSignal>().Dispatch(LoginMode::Quick, ladder, nullptr);
        const auto& match = client.Profile().ActiveMatch;
        const bool isIn = client.RunUntil([&] {
            const RoomPtr room = client.Matchmaking().CurrentRoom();
            return client.Find<LevelScene>() && room && match.IsIn(room->id) &&
                   !client.Ui().Transitions().Transitioning();
        });
        return isIn ? match.MatchJoinInfo()->roomId : Reads(client);
    };
    const std::string first = play();
    ASSERT_TRUE(GoHome(client));
    tournaments.ForfeitLeftMatches();
    const std::string second = play();
    EXPECT_NE(second, first);
    ASSERT_TRUE(GoHome(client));
    tournaments.ForfeitLeftMatches();
    const std::string third = play();
    EXPECT_TRUE(third.starts_with("room") && third != first && third != second)
        << third << log.Take();
}

TEST_F(RejoinTest, TooLateHeReadsHowItEnded) {
    PlayAndGetKilled();
    services.matches.CloseMatches();
    WorldResultTO result;
    result.scoresByTeam = {5, 3};
    WorldResultTeam team;
    team.team = 1;
    team.players.emplace_back(WorldPlayerTO())->varnel = account;
    result.teams.emplace_back(std::move(team));
    services.gameWeb.results[room] = ToBase64(result.ToBytes());

    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<MainMenu>() != nullptr; }));
    auto* menu = client.Find<MainMenu>();
    menu->StartRoutine(client.Get<FrontEndPostMatchDisplay>().PopAllQueuesTask(menu));
    EXPECT_TRUE(client.RunUntil([&] { return !Reads(client).empty(); }));
    EXPECT_EQ(Reads(client), "Your previous match ended...\n5 - 3");
    EXPECT_GT(client.Profile().Monies.Trophies(), 100);
}

TEST_F(RejoinTest, TheServiceGetsToSeeHowItWasAndWhatHeHas) {
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(EnterMatch(client));
    const std::string match = client.Profile().ActiveMatch.MatchJoinInfo()->roomId;
    client.Find<LevelScene>()->World().End();
    EXPECT_FALSE(client.Profile().ActiveMatch.MatchJoinInfo());
    EXPECT_TRUE(client.RunUntil([&] { return services.gameWeb.results.contains(match); }));
    EXPECT_TRUE(services.gameWeb.profiles.contains(client.Profile().Varnel()));
}

// The player can say that he stays as soon as the match has ended. Then come his rewards, and the
// menu, where he waits with the others or thinks better of it.
TEST_F(RejoinTest, WhoStaysIsInTheNextMatchAsWell) {
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(EnterMatch(client));
    const std::string first = client.Profile().ActiveMatch.MatchJoinInfo()->roomId;
    EndMatchWithAnn(client);
    client.speed = 20;
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<NextMatchJoinUi>() != nullptr; }));
    client.speed = 1;
    auto& handler = client.Get<NextMatchHandler>();
    const auto* panel = client.Find<NextMatchJoinUi>();
    EXPECT_TRUE(panel->Running());
    EXPECT_FALSE(panel->cancelBtn->Object().Active());
    panel->joinBtn->OnClick({});
    EXPECT_TRUE(client.RunUntil([&] { return handler.JoinedPlayers().size() == 1; }));
    EXPECT_TRUE(client.Find<LevelScene>());
    EXPECT_FALSE(client.Find<NextMatchWaitingDialog>());

    client.speed = 20;
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<NextMatchWaitingDialog>() != nullptr; }));
    client.speed = 1;
    EXPECT_FALSE(client.Find<LevelScene>());
    client.Find<NextMatchWaitingDialog>()->CloseFromEscKey();
    EXPECT_FALSE(handler.UserJoinedNextMatch());
    EXPECT_TRUE(client.RunUntil([&] { return handler.JoinedPlayers().empty(); }));
    ASSERT_TRUE(client.RunUntil([&] { return !client.Dialog() && client.Find<MainMenu>(); }));
    panel = client.Find<MainMenu>()->Object().FindFirst<NextMatchJoinUi>();
    ASSERT_TRUE(panel);
    panel->joinBtn->OnPress({});
    panel->joinBtn->OnClick({});
    handler.TrySetMsToStartNextMatch(500);
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<LevelScene>() != nullptr; }));
    EXPECT_TRUE(client.Find<LevelScene>()->World().Setup.SetupTO.arena());
    ASSERT_TRUE(client.RunUntil([&] { return client.Profile().ActiveMatch.MatchJoinInfo(); }));
    EXPECT_NE(client.Profile().ActiveMatch.MatchJoinInfo()->roomId, first);
}

TEST_F(RejoinTest, NobodyIsAskedToStayWithThoseWhoHaveLeft) {
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(EnterMatch(client));
    GameWorld& world = client.Find<LevelScene>()->World();
    world.Players->Join(WorldPlayerTO(), 99, 2);
    world.Players->OnPlayerLeftInput(99);
    world.End();
    client.Run(3);
    EXPECT_EQ(client.Get<NextMatchHandler>().GetTimeLeftToNextMatch().count(), 0);
}

// The player has said that he comes along, and hears that himself.
TEST_F(RejoinTest, WhomNobodyElseJoinsBeginsANewMapWithItsLesson) {
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(EnterMatch(client));
    EndMatchWithAnn(client);
    auto& handler = client.Get<NextMatchHandler>();
    ASSERT_TRUE(client.RunUntil([&] { return handler.UserJoinNextMatch(); }));
    ASSERT_TRUE(client.RunUntil([&] { return handler.JoinedPlayers().size() == 1; }));
    client.Profile().Record().playedLevels = nullptr;
    const ArenaTemplate& arena = *client.config.Game.Data().arenas.front();
    for (int minutes = 0; client.Profile().Arenas.GetLevelNow(arena)->id != "clockworks";) {
        ASSERT_LT(++minutes, 600);
        client.Get<ServerTime>().AddDebugMinutes(1);
    }
    handler.TrySetMsToStartNextMatch(500);
    EXPECT_TRUE(client.RunUntil([&] {
        auto* match = client.Find<LevelScene>();
        return match && match->World().Setup.Level.id == "learn-zones";
    }));
}

// Somebody else in the same room, who hears what is said there after the match.
class Neighbour {
  public:
    Neighbour(TestServices& services, const std::string& room) : services_(services) {
        JoinMatchRequest request;
        request.varnel = "ann";
        request.roomId = room;
        request.profile = ToBase64(WorldPlayerTO());
        const auto answer = services.matches.Answer("/join", TesselJson::Serialize(&request));
        const auto ticket =
            FromBase64(TesselJson::Deserialize<QuickMatchResponse>(*answer)->authPayload);
        line_->send = [this](std::span<const uint8_t> message) {
            if (InputSyncConsts::IsWithinRpcRange(message[0])) heard.push_back(message[0]);
        };
        BufferIO greeting;
        greeting.Write(InputSyncConsts::REQUEST_AUTHENTICATE);
        greeting.WriteSized(*ticket);
        services.matches.Receive(line_, greeting.GetBytes(0));
    }
    void Say(uint8_t code) {
        BufferIO message;
        message.Write(code);
        message.WriteSized({});
        services_.matches.Receive(line_, message.GetBytes(0));
    }
    int Number() const { return line_->player; }
    std::vector<int> heard;

  private:
    TestServices& services_;
    const RelayLinePtr line_ = std::make_shared<RelayLine>();
};

// A player who comes along starts nothing else, or the others would wait, and he would come into
// the middle of their match.
TEST_F(RejoinTest, WhoComesAlongRestsUntilThenOrSaysThatHeDoesNot) {
    constexpr int kComes = 12, kDoesNot = 13;
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(EnterMatch(client));
    Neighbour ann(services, client.Profile().ActiveMatch.MatchJoinInfo()->roomId);
    EndMatchWithAnn(client);
    client.speed = 20;
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<NextMatchJoinUi>() != nullptr; }));
    client.speed = 1;
    client.Find<NextMatchJoinUi>()->joinBtn->OnClick({});
    EXPECT_TRUE(client.RunUntil([&] { return ann.heard == std::vector{kComes}; }));
    EXPECT_EQ(client.Find<RoundEndingScreen>()->nextButton->Interactivity(),
              Interactivities::Disabled);
    client.Get<NextMatchSignal>().Dispatch();
    client.Run(0.1);
    EXPECT_TRUE(client.Get<NextMatchHandler>().UserJoinedNextMatch());
    client.Search();
    EXPECT_TRUE(client.RunUntil([&] { return ann.heard == std::vector{kComes, kDoesNot}; }));
}

// Ann thinks better of it, and so may the player, who need not wait for her.
TEST_F(RejoinTest, WhomNobodyElseJoinsAnyMoreGoesOnAtOnce) {
    constexpr int kComes = 12, kDoesNot = 13;
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(EnterMatch(client));
    const std::string first = client.Profile().ActiveMatch.MatchJoinInfo()->roomId;
    Neighbour ann(services, first);
    EndMatchWithAnn(client, ann.Number());
    auto& handler = client.Get<NextMatchHandler>();
    ASSERT_TRUE(client.RunUntil([&] { return handler.UserJoinNextMatch(); }));
    client.speed = 20;
    ASSERT_TRUE(client.RunUntil([&] { return client.Find<NextMatchWaitingDialog>() != nullptr; }));
    client.speed = 1;
    const auto* waiting = client.Find<NextMatchWaitingDialog>();
    const SceneObject& next = waiting->nextButton->Object();
    client.Run(0.2);
    EXPECT_FALSE(next.Active()) << "she has not said yet what she does";
    ann.Say(kDoesNot);
    EXPECT_TRUE(client.RunUntil([&] { return next.Active(); }, 5));
    ann.Say(kComes);
    EXPECT_TRUE(client.RunUntil([&] { return !next.Active(); }, 5));
    ann.Say(kDoesNot);
    ASSERT_TRUE(client.RunUntil([&] { return next.Active(); }, 5));
    client.Run(1);
    client.Press(*waiting->nextButton);
    client.Run(0.2);
    EXPECT_TRUE(next.Active()) << "until the next match covers it";
    const auto& match = client.Profile().ActiveMatch;
    EXPECT_TRUE(client.RunUntil(
        [&] { return match.MatchJoinInfo() && match.MatchJoinInfo()->roomId != first; }, 20));
}

// Others may have said that they come along.
TEST_F(RejoinTest, WhoGoesWithoutAnAnswerIsNotWaitedFor) {
    constexpr int kDoesNot = 13;
    OnlineGame client(services, disk.Path());
    ASSERT_TRUE(EnterMatch(client));
    Neighbour ann(services, client.Profile().ActiveMatch.MatchJoinInfo()->roomId);
    EndMatchWithAnn(client, ann.Number());
    client.Run(1);
    client.Search();
    EXPECT_TRUE(client.RunUntil([&] { return ann.heard == std::vector{kDoesNot}; }));
}

}  // namespace
}  // namespace grindle
