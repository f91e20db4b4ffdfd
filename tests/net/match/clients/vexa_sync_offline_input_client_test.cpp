#include "net/match/clients/vexa_sync_offline_input_client.h"

#include <gtest/gtest.h>

#include "net/match/support/recorded_reader.h"
#include "net/match/support/test_match_app.h"

namespace grindle {
namespace {

class OfflineClientTest : public testing::Test {
  protected:
    void Start() {
        client.SetRoom(std::make_shared<WorldSetupTO>());
        client.InitSync([&](const SetupPtr& setup, int userId, auto) {
            EXPECT_EQ(setup, client.Room()->setup);
            EXPECT_EQ(userId, 1);
        });
        client.StartFrameSync(reader, 67, 0);
    }
    int FramesIn(const std::string& calls) const {
        int frames = 0;
        for (size_t at = 0; (at = calls.find("frame ", at)) != std::string::npos; ++at) ++frames;
        return frames;
    }

    TestMatchApp app;
    RecordedReader reader;
    VexaSyncOfflineInputClient client{app, std::make_shared<MultiplayerRoom>()};
};

TEST_F(OfflineClientTest, PlaysAWholeMatch) {
    client.Queue(110, Hex("AA"), true);  // nobody there yet
    Start();
    EXPECT_EQ(reader.Take(), "started 0");
    client.Send(5, Hex("BB"), true);
    EXPECT_EQ(reader.Take(), "message 5 from 1: BB");
    client.Queue(110, Hex("AA"), true);
    app.Frame(68);
    EXPECT_EQ(reader.Take(), "live, frame 1, 197 from 1, 110 from 1: AA, end");

    client.StopFrames({}, 5000);
    EXPECT_EQ(reader.Take(), "");
    app.Frame(1);
    EXPECT_EQ(reader.Take(), "frame 2, end, stopped -1");

    struct Listener : Live {
        void OnMessage(uint8_t code, int, std::span<const uint8_t>) { codes.push_back(code); }
        std::vector<int> codes;
    } listener;
    client.OffStreamMessageReceived.Add(Bind<&Listener::OnMessage>(&listener));
    client.Send(12, {}, true);
    EXPECT_EQ(listener.codes, std::vector{12});
}

TEST_F(OfflineClientTest, FramesFollowTheClockOfTheGame) {
    Start();
    reader.Take();
    app.timeScale = 0;
    for (int i = 0; i < 50; ++i) app.Frame(100);
    EXPECT_EQ(reader.Take(), "");
    app.timeScale = 1;
    app.Frame();  // makes up for two seconds and forgets the rest
    EXPECT_EQ(FramesIn(reader.Take()), 30);
    app.Frame();
    EXPECT_EQ(reader.Take(), "");
    app.timeScale = 0.5;
    for (int i = 0; i < 1000; ++i) app.Frame(1);
    EXPECT_EQ(FramesIn(reader.Take()), 7);
}

TEST_F(OfflineClientTest, FramesKeepTheirPaceOnAnyDevice) {
    for (const int picture : {5, 17, 50, 66, 100}) {
        Start();
        reader.Take();
        for (int passed = 0; passed < 20'000; passed += picture) app.Frame(picture);
        EXPECT_NEAR(FramesIn(reader.Take()), 20'000 / 67, 2) << picture << " ms each";
    }
}

TEST_F(OfflineClientTest, StandsStillWhileTheAppIsAway) {
    Start();
    app.Frame(68);
    reader.Take();
    client.SetPaused(true);
    app.Frames(100, 50);
    EXPECT_EQ(reader.Take(), "");
    client.SetPaused(false);
    app.Frame(5000);  // phones give no pictures to an app that nobody sees
    EXPECT_EQ(reader.Take(), "");
    app.Frame(68);
    EXPECT_EQ(FramesIn(reader.Take()), 1);
}

TEST_F(OfflineClientTest, AMatchMayEndInsideItsOwnFrame) {
    struct Quitter : RecordedReader {
        void OnFrameEnd() override { client->Stop(); }
        IInputSyncWriter* client = nullptr;
    } quitter;
    quitter.client = &client;
    Start();
    client.StartFrameSync(quitter, 67, 0);
    app.Frame(1000);
    EXPECT_FALSE(client.Connected());
    EXPECT_EQ(FramesIn(quitter.Take()), 1);
    app.Frame(1000);
    EXPECT_EQ(quitter.Take(), "");
}

TEST_F(OfflineClientTest, HoldsMessagesBackForDevelopers) {
    Start();
    client.DebugDelays = {.receive = 0.2, .send = 0};
    app.Frame(70);
    EXPECT_EQ(reader.Take(), "started 0");
    app.Frame(201);
    EXPECT_EQ(FramesIn(reader.Take()), 1);
    client.DebugDelays = {.receive = 0, .send = 0.2};
    client.Send(5, {}, true);
    EXPECT_EQ(reader.Take(), "");
    client.Stop();
    app.Frame(300);
    EXPECT_EQ(reader.Take(), "");
}

}  // namespace
}  // namespace grindle
