/*
 * Drives the spectating client against a map from URL to body, with time and answers moving while
 * app.Frame or app.Frames runs. Init asks for the match, its record tells where the numbered files
 * lie, and the client joins these into one stream of input. The tests fill pages, let frames pass
 * and look at the stream, the counted setups and the listed refusals. The last one lets a world
 * play from such a stream.
 */
#include "net/match/clients/vexa_sync_spectate_input_client.h"

#include <gtest/gtest.h>

#include <map>

#include "net/match/services/encoded_records.h"
#include "net/match/support/recorded_reader.h"
#include "net/match/support/test_match_app.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/io/recording.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

class SpectateClientTest : public testing::Test {
  protected:
    // The room id contains a slash, which must reach the URL as %2F. Left as it is, it would miss
    // the page that SetMatch fills.
    SpectateClientTest() {
        app.http.answer = [this](const HttpRequest& request) {
            const auto found = pages.find(request.url);
            if (found == pages.end()) return HttpReply{.status = missing};
            return HttpReply{.status = 200, .body = {found->second.begin(), found->second.end()}};
        };
        client.SetRoom(std::make_shared<MultiplayerRoom>(MultiplayerRoom{.id = "a/b"}));
    }
    // The setup travels as base64 inside the JSON, and Init looks for its seed 7 on the other
    // side. The URL names file 0007 while the tests serve 0001 onwards, so its number must not be
    // taken for the first file.
    void SetMatch(const std::string& status, int files) {
        WorldSetupTO setup = TestMatchApp::Setup();
        setup.seed = 7;
        ReplayMatchResponse match;
        match.levelSetup = ToBase64(setup);
        match.url = "https://files/x9/0007.bin";
        match.status = status;
        match.files = files;
        pages["https://game/replay/a%2Fb"] = TesselJson::Serialize(&match);
    }
    using Failure = IInputSyncWriter::InitFailure;
    void Init() {
        client.InitSync([this](const SetupPtr& setup, int userId, Failure failure) {
            EXPECT_EQ(userId, 0);
            // A refusal comes with a null setup, so it has to leave before the seed is read.
            if (!setup) return refusals.push_back(failure);
            ++answers;
            EXPECT_EQ(setup->seed, 7);
        });
    }
    std::string Downloaded() const {
        const auto bytes = client.StreamingSpectatorInput()->GetBytes(0);
        return {bytes.begin(), bytes.end()};
    }

    TestMatchApp app;
    std::map<std::string, std::string> pages;
    VexaSyncSpectateInputClient client{app};
    int answers = 0;
    std::vector<Failure> refusals;
    // The handler reads this at each request, so a test can change it between two calls of Init.
    int missing = 404;
};

TEST_F(SpectateClientTest, FollowsARunningMatch) {
    SetMatch("running", 2);
    pages["https://files/x9/0001.bin"] = "one,";
    pages["https://files/x9/0002.bin"] = "two,";
    pages["https://files/x9/0003.bin"] = "three,";
    Init();
    EXPECT_EQ(answers, 0);
    // Three files arrive although the record counts 2: in a running match the client asks beyond
    // that count.
    app.Frames(5);
    EXPECT_EQ(Downloaded(), "one,two,three,");
    EXPECT_EQ(answers, 1);
    pages["https://files/x9/0004.bin"] = "four";
    // The fourth file was missing when first wanted and is asked for again after a pause: 900 ms
    // are too few, 900 + 3 * 100 = 1200 ms are enough.
    app.Frame(900);
    EXPECT_EQ(Downloaded(), "one,two,three,");
    app.Frames(3, 100);
    EXPECT_EQ(Downloaded(), "one,two,three,four");
    EXPECT_EQ(answers, 1);

    RecordedReader reader;
    client.StartFrameSync(reader, 67, 0);
    // The stop reaches the reader at the next frame, not inside the call. Stopping twice tells it
    // nothing more, and no file is requested afterwards.
    client.StopFrames({}, 0);
    EXPECT_EQ(reader.Take(), "");
    app.Frame();
    EXPECT_EQ(reader.Take(), "stopped -1");
    const size_t requests = app.http.requests.size();
    client.StopFrames({}, 0);
    app.Frame(5000);
    EXPECT_EQ(reader.Take(), "");
    EXPECT_EQ(app.http.requests.size(), requests);
}

TEST_F(SpectateClientTest, LoadsAFinishedMatchInSmallBatches) {
    SetMatch("finished", 25);
    for (int i = 1; i <= 25; ++i) {
        // Pads to four digits: i = 7 gives 107, then 07, then 0007.
        pages["https://files/x9/00" + std::to_string(100 + i).substr(1) + ".bin"] = "x";
    }
    Init();
    app.Frame();
    EXPECT_EQ(answers, 1);
    // One request for the match and ten for files. The setup is handed over although 15 files have
    // not even been asked for.
    EXPECT_EQ(app.http.requests.size(), 11U);
    app.Frame(260);
    EXPECT_EQ(app.http.requests.size(), 21U);
    app.Frame(260);
    app.Frames(2);
    EXPECT_EQ(Downloaded().size(), 25U);
}

TEST_F(SpectateClientTest, AFileWhoseAnswerIsLostIsAskedForAgain) {
    SetMatch("running", 2);
    pages["https://files/x9/0002.bin"] = "two";
    missing = 0;
    Init();
    app.Frames(3);
    // The second file is there already, but must wait for the first, or the input would play out
    // of order.
    EXPECT_EQ(Downloaded(), "");
    pages["https://files/x9/0001.bin"] = "one,";
    app.Frames(5, 500);
    EXPECT_EQ(Downloaded(), "one,two");
    EXPECT_EQ(answers, 1);
}

TEST_F(SpectateClientTest, TellsThePlayerWhenThereIsNothingToSee) {
    SetMatch("finished", 1);  // its file is missing
    Init();
    app.Frames(20, 1000);
    EXPECT_EQ(app.incidents.size(), 1U);

    pages["https://game/replay/a%2Fb"] = R"({"url": "https://files/.bin"})";
    Init();
    app.Frame();
    pages.clear();
    Init();
    app.Frame();
    missing = 500;
    Init();
    app.Frame();
    SetMatch("running", 1);  // its file does not come
    Init();
    app.Frames(20, 1000);
    // Five calls of Init give four refusals and one setup, so each is answered once.
    EXPECT_EQ(refusals, (std::vector{Failure::NotReached, Failure::MatchIsOver, Failure::NotReached,
                                     Failure::NotReached}));
    EXPECT_EQ(app.incidents.size(), 1U);
    EXPECT_EQ(answers, 1);
}

// Another version would lead the same inputs elsewhere.
TEST_F(SpectateClientTest, ShowsNoMatchOfAnotherVersion) {
    SetMatch("running", 0);
    app.config.version = "newer";
    Init();
    app.Frames(3);
    EXPECT_EQ(refusals, std::vector{Failure::OtherVersion});
}

TEST_F(SpectateClientTest, TheWorldPlaysWhatHasBeenDownloaded) {
    TestMatch match;
    match.Start();
    match.Run(60);
    const GameWorld& original = match[0].world;
    const auto recording = match[0].world.FindComponent<WorldIORecorder>()->Recording().GetBytes(0);
    const std::string bytes(recording.begin(), recording.end());
    const size_t half = bytes.size() / 2;  // somewhere inside a frame
    pages["https://files/x9/0001.bin"] = bytes.substr(0, half);
    SetMatch("running", 1);
    Init();
    app.Frames(4);

    WorldSetup setup(match.setupTO.Get(), &match.config.Cache());
    setup.LogErrorHandler = [](const std::string& text) { ADD_FAILURE() << text; };
    setup.StreamingSpectatorInput = client.StreamingSpectatorInput();
    // This is the length of the first half only; the rest arrives beyond that position.
    setup.StreamingSpectatorCaughtUpPosition = setup.StreamingSpectatorInput->Length();
    GameWorld world(setup);
    WorldComponentsInstaller::AddComponentsTo(world);
    const auto play = [&] {
        // Playback has to halt at the cut frame without logging an error, and go on from there
        // once the rest has come.
        for (int i = 0; i < 100; ++i) world.FindComponent<WorldIOPlayback>()->TickPlayback();
    };
    play();
    EXPECT_GT(world.Frame(), 0);
    EXPECT_LT(world.Frame(), original.Frame());
    pages["https://files/x9/0002.bin"] = bytes.substr(half);
    app.Frames(2, 1000);
    play();
    EXPECT_EQ(world.Frame(), original.Frame());
    EXPECT_EQ(world.GetStateHashCode(), original.GetStateHashCode());
}

}  // namespace
}  // namespace grindle
