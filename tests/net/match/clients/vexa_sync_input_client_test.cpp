#include "net/match/clients/vexa_sync_input_client.h"
#include "config/root/settings.h"

#include <gtest/gtest.h>

#include "foundation/core/errors.h"
#include "net/match/support/recorded_reader.h"
#include "net/match/support/test_match_app.h"
#include "net/match/support/test_relay.h"

namespace grindle {
namespace {

using Codes = InputSyncConsts;
using Words = std::vector<std::string>;

std::unique_ptr<VexaSyncInputClient> MakeClient(TestMatchApp& app, TestRelay& relay, uint8_t id) {
    const auto connect = [&relay](const TransportSettings& settings) {
        return relay.Connect(settings);
    };
    auto client = std::make_unique<VexaSyncInputClient>(app, std::make_shared<MultiplayerRoom>(),
                                                        connect, connect);
    MatchJoinInfoTO info;
    info.roomId = "room";
    info.udpHostAndPort = "10.0.0.1:9000";
    info.authPayload = Bytes{id, 0xAB};
    client->SetRoom(info, false);
    return client;
}

class OnlineClientTest : public testing::Test {
  protected:
    OnlineClientTest() { relay.setup = TestMatchApp::Setup().ToBytes(); }

    void Init() {
        client->InitSync([this](const SetupPtr& setup, int userId, auto failure) {
            joinedAs.push_back(setup ? userId : -static_cast<int>(failure));
        });
    }
    void Start() {
        Init();
        Frames();
        client->StartFrameSync(reader, 67, 0);
        Frames();
    }
    void Frames(int count = 3) { app.Frames(count); }
    std::vector<int> IncidentCodes() {
        std::vector<int> codes;
        for (const auto& incident : std::exchange(app.incidents, {}))
            codes.push_back(incident.code);
        return codes;
    }

    TestMatchApp app;
    TestRelay relay;
    RecordedReader reader;
    std::unique_ptr<VexaSyncInputClient> client = MakeClient(app, relay, 1);
    std::vector<int> joinedAs;  // below 0: why not
    static constexpr int kIsOver = -1, kNotReached = -2;
};

TEST_F(OnlineClientTest, JoinsPlaysAndEnds) {
    Init();
    Frames();
    EXPECT_EQ(joinedAs, std::vector{1});
    EXPECT_TRUE(client->Connected());
    relay.Say(11, Hex("01"), 2);  // the others play already
    Frames();
    client->StartFrameSync(reader, 67, 0);
    EXPECT_EQ(relay.Take(), (Words{"5F 02 01 AB", "5B 01 00"}));
    Frames();
    EXPECT_EQ(reader.Take(), "started 0, live");

    client->Queue(110, Hex("AA"), true);
    relay.Tick();
    relay.Say(5, Hex("BB"), 2);
    Frames();
    EXPECT_EQ(reader.Take(), "frame 1, 197 from 1, 110 from 1: AA, end, message 5 from 2: BB");
    EXPECT_THROW(client->Queue(91, {}, true), ArgumentError);
    EXPECT_THROW(client->Send(100, {}, true), ArgumentError);

    client->StopFrames(Hex("CC DD"), 5000);
    EXPECT_EQ(relay.Take(), Words{"5E 02 CC DD"});
    relay.Say(5, {}, 2);
    relay.Say(Codes::GAME_OVER, Hex("01 EE 88 27"));
    relay.Cut(1, ConnectionErrors::ServerDisconnected);
    Frames();
    EXPECT_EQ(reader.Take(), "stopped 5000, stopped -1");
    EXPECT_EQ(IncidentCodes(), std::vector<int>());
}

// A player who waits, such as one who was away, has to know that nothing more comes.
TEST_F(OnlineClientTest, TellsWhenTheRelayGoesAfterTheMatch) {
    Start();
    client->StopFrames({}, 0);
    client->SetPaused(true);
    client->SetPaused(false);
    relay.Newest().Fail(ConnectionErrors::CouldNotConnect);
    Frames();
    EXPECT_EQ(reader.Take(), "started 0, live, paused, stopped -1");

    client->Stop();
    Start();
    client->StopFrames({}, 0);
    relay.Say(Codes::ROOM_ALREADY_FINISHED, {});
    Frames();
    EXPECT_EQ(reader.Take(), "started 0, live, stopped -1");
    EXPECT_EQ(IncidentCodes(), std::vector<int>());
}

// The relay goes after its last message, while the client still reads those before.
TEST_F(OnlineClientTest, TheLastWordsOfARelayAreRead) {
    struct Talking : RecordedReader {
        TestRelay* relay = nullptr;
        void OnMessage(int sender, uint8_t code, BufferIO& input) override {
            RecordedReader::OnMessage(sender, code, input);
            relay->Say(Codes::GAME_OVER, Hex("01 EE 88 27"));
            relay->Cut(1, ConnectionErrors::ServerDisconnected);
        }
    } talking;
    talking.relay = &relay;
    Init();
    Frames();
    client->StartFrameSync(talking, 67, 0);
    Frames();
    relay.Say(5, {}, 2);
    Frames(2);
    EXPECT_TRUE(talking.Take().starts_with("started 0, live, message 5 from 2, stopped 5000"));
}

TEST_F(OnlineClientTest, AsksForAMissingFrameAtMostOnceASecond) {
    Start();
    relay.Tick();
    Frames();
    const auto comes = [&](const char* frame) {
        relay.Say(Codes::SYNC_FRAME_CODE, Hex(frame));
        Frames(1);
    };
    relay.Take();
    comes("03");
    EXPECT_EQ(relay.Take(), Words()) << "the history may be on its way";
    app.Frame(1000);
    comes("04");
    comes("05");
    EXPECT_EQ(relay.Take(), Words{"5B 01 01"});
    app.Frame(1000);
    comes("06");
    EXPECT_EQ(relay.Take(), Words{"5B 01 01"});
    relay.Tick();
    Frames();
    EXPECT_EQ(reader.Take(),
              "started 0, live, frame 1, 197 from 1, end, resumed, resumed, frame 2, end");
}

std::vector<uint8_t> History(bool hasMore, std::span<const uint8_t> messages) {
    BufferIO history;
    history.Write(uint32_t{0});
    history.Write(hasMore);
    history.WriteSized({});
    history.WriteSized(messages);
    return history.GetBytes(0);
}

TEST_F(OnlineClientTest, APastHoldsNoOtherPasts) {
    Start();
    std::vector<uint8_t> nested;
    for (int i = 0; i < 10000; ++i) {
        BufferIO message;
        WriteSyncMessage(message, Codes::SYNC_HISTORY, 0, History(false, nested));
        nested = message.GetBytes(0);
    }
    relay.Say(Codes::SYNC_HISTORY, History(false, nested));
    Frames();
    EXPECT_EQ(reader.Take(), "started 0, live, resumed");
}

TEST_F(OnlineClientTest, APastThatNeverEndsIsGivenUp) {
    Start();
    for (uint32_t frame = 1; frame < 40; ++frame) {
        BufferIO payload;
        payload.Write(frame);
        payload.Write(std::span<const uint8_t>(std::vector<uint8_t>(1 << 20)));
        BufferIO message;
        WriteSyncMessage(message, Codes::SYNC_FRAME_CODE, 0, payload.GetBytes(0));
        relay.Say(Codes::SYNC_HISTORY, History(true, message.GetBytes(0)));
    }
    Frames();
    EXPECT_EQ(reader.Take(), "started 0, live, failed");
}

TEST_F(OnlineClientTest, OneFaultDoesNotEndTheMatch) {
    struct Faulty : RecordedReader {
        void OnFrameMessage(int sender, uint8_t code, BufferIO& input) override {
            RecordedReader::OnFrameMessage(sender, code, input);
            throw Error("A view is broken.");
        }
    } faulty;
    Init();
    Frames();
    client->StartFrameSync(faulty, 67, 0);
    relay.Tick();
    relay.Tick();
    Frames();
    EXPECT_EQ(faulty.Take(), "started 0, live, frame 1, 197 from 1, end, frame 2, end");
    EXPECT_NE(app.log.Take().find("A view is broken."), std::string::npos);
}

TEST_F(OnlineClientTest, AsksForALongHistoryPageByPage) {
    relay.framesPerPage = 250;
    for (int i = 0; i < 600; ++i) relay.Tick();
    Start();
    EXPECT_EQ(relay.Take(), (Words{"5F 02 01 AB", "5B 01 00", "5B 02 FA 01", "5B 02 F4 03"}));
    const std::string calls = reader.Take();
    EXPECT_TRUE(calls.starts_with("started 40200, frame 1, end, frame 2, end"));
    EXPECT_TRUE(calls.ends_with("frame 600, end, live"));

    client->SetPaused(true);
    client->SetPaused(true);
    relay.Tick();
    Frames();
    client->SetPaused(false);
    EXPECT_EQ(app.progress, "match-catching-up");
    Frames();
    EXPECT_EQ(relay.Take(), (Words{"5F 02 01 AB", "5B 02 D8 04"}));
    EXPECT_EQ(reader.Take(), "paused, frame 601, 197 from 1, end, resumed");
    EXPECT_EQ(reader.msSinceStart, 601 * 67);
}

TEST_F(OnlineClientTest, ALostConnectionIsReplacedOnceUntilSomethingArrives) {
    Start();
    relay.Tick();
    for (int i = 0; i < 10; ++i) {
        Frames(5);
        relay.Cut(1, ConnectionErrors::TimedOut);
        Frames(5);
        EXPECT_EQ(IncidentCodes(), std::vector<int>()) << i;
    }
    relay.Cut(1, ConnectionErrors::TimedOut);
    Frames(5);
    EXPECT_EQ(IncidentCodes(), std::vector{ErrorCodes::VexaSyncDisconnected});
}

TEST_F(OnlineClientTest, TellsWhyAMatchIsLost) {
    struct Case {
        ConnectionErrors error;
        int incident;
    };
    for (const Case& c : {Case{ConnectionErrors::TimedOut, ErrorCodes::VexaSyncTimeout},
                          {ConnectionErrors::CouldNotConnect, ErrorCodes::VexaSyncDisconnected},
                          {ConnectionErrors::ErrorReading, ErrorCodes::MultiplayerComms}}) {
        client->Stop();
        Start();
        relay.Cut(1, c.error);
        Frames(1);  // a new connection, from which nothing comes
        relay.Newest().Fail(c.error);
        Frames();
        EXPECT_EQ(IncidentCodes(), std::vector{c.incident});
    }
}

TEST_F(OnlineClientTest, AMatchThatCannotBeJoinedAnswersOnce) {
    Init();
    relay.Newest().Fail(ConnectionErrors::CouldNotConnect);
    Frames();
    EXPECT_EQ(joinedAs, std::vector{kNotReached});

    Init();
    relay.Say(Codes::NO_LONGER_JOINABLE, {});
    Frames();
    EXPECT_EQ(joinedAs, (std::vector{kNotReached, kIsOver}));

    EXPECT_EQ(IncidentCodes(), std::vector<int>());
}

// The setup was written by another player.
TEST_F(OnlineClientTest, ASetupThatNobodyMayAskForIsNotPlayed) {
    const auto forged = [](const auto& change) {
        WorldSetupTO setup = TestMatchApp::Setup();
        change(setup);
        return setup.ToBytes();
    };
    const Bytes setups[] = {
        Bytes{0xFF, 0xFF},
        {},
        forged([](auto& setup) { setup.level_id = "nowhere"; }),
        forged([](auto& setup) { setup.devMode = true; }),
        forged([](auto& setup) { setup.devMaxPlayers = 1; }),
    };
    for (const Bytes& setup : setups) {
        relay.setup = setup;
        Init();
        Frames();
        EXPECT_EQ(std::exchange(joinedAs, {}), std::vector{kNotReached});
    }
    relay.setup = forged([](auto& setup) { setup.engineVersion = "0.1"; });
    Init();
    Frames();
    constexpr int kOtherVersion = -static_cast<int>(IInputSyncWriter::InitFailure::OtherVersion);
    EXPECT_EQ(std::exchange(joinedAs, {}), std::vector{kOtherVersion});
    relay.setup = forged([](auto& setup) { setup.recording = Bytes{1, 2}; });
    Init();
    Frames();
    EXPECT_FALSE(client->Room()->setup->recording);
}

TEST_F(OnlineClientTest, AConnectionLostWhileTheLevelLoadsIsMadeAgain) {
    Init();
    Frames();
    relay.Cut(1, ConnectionErrors::TimedOut);
    Frames();
    client->StartFrameSync(reader, 67, 0);
    Frames();
    EXPECT_EQ(reader.Take(), "started 0, live");

    client->Stop();
    Init();
    Frames();
    relay.Newest().status.error = ConnectionErrors::TheirSequenceIdWasTooHigh;  // it goes on
    Frames();
    relay.Newest().status.error = ConnectionErrors::None;
    client->StartFrameSync(reader, 67, 0);
    Frames();
    EXPECT_EQ(reader.Take(), "started 0, live");
}

TEST_F(OnlineClientTest, ASilenceThatBeginsWhileTheLevelLoadsIsBorne) {
    Init();
    Frames();
    relay.Newest().toRelay = [](auto) {};
    client->StartFrameSync(reader, 67, 0);
    Frames();
    relay.Cut(1, ConnectionErrors::TimedOut);
    Frames(5);
    EXPECT_EQ(reader.Take(), "started 0, live");
    EXPECT_EQ(IncidentCodes(), std::vector<int>());
}

TEST_F(OnlineClientTest, ComingBackToAFinishedMatchFails) {
    Start();
    client->SetPaused(true);
    client->SetPaused(false);
    relay.Say(Codes::ROOM_ALREADY_FINISHED, {});
    Frames(1);
    EXPECT_EQ(reader.Take(), "started 0, live, paused, failed");
}

TEST_F(OnlineClientTest, PingsAsOftenAsTheConfigurationSays) {
    app.config.multiplayerConfig.Make().multiplayerPingMs = 2000;
    Start();
    EXPECT_EQ(relay.Take().back(), "60 00");
    relay.Say(Codes::RESPONSE_PING, {});
    app.Frame(2000);
    EXPECT_EQ(relay.Take(), Words{"60 00"});
    app.clock.passed += std::chrono::milliseconds(40);
    relay.Say(Codes::RESPONSE_PING, {});
    EXPECT_EQ(client->PingMs(), 40);
    app.Frame(1999);
    EXPECT_EQ(relay.Take(), Words());
    app.Frame(1);
    EXPECT_EQ(relay.Take(), Words{"60 00"});
}

}  // namespace
}  // namespace grindle
