#include <gtest/gtest.h>

#include "net/match/clients/vexa_sync_input_client.h"
#include "net/match/support/test_match_app.h"
#include "net/match/support/test_relay.h"
#include "net/match/support/udp_front.h"
#include "net/match/support/world_reader.h"
#include "simulation/entities/entity.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "support/wait_until.h"

namespace grindle {
namespace {

// Whole worlds that meet on a relay server, over a real network on this machine.
class OnlineMatchTest : public testing::Test {
  protected:
    struct Player {
        Player(OnlineMatchTest& test, int id)
            : client(test.content.config, *test.content.setupTO, id),
              writer(test.app, std::make_shared<MultiplayerRoom>()) {
            MatchJoinInfoTO info;
            info.udpHostAndPort = "127.0.0.1:" + std::to_string(test.network.Port());
            info.authPayload = Bytes{static_cast<uint8_t>(id)};
            writer.SetRoom(info, false);
            client.world.IO->QueueHandler = [this](uint8_t code, std::vector<uint8_t> message,
                                                   bool reliable) {
                writer.Queue(code, std::move(message), reliable);
            };
            bool joined = false;
            writer.InitSync([&](const SetupPtr&, int userId, auto) { joined = userId == id; });
            EXPECT_TRUE(test.WorkUntil([&] { return joined; }));
            writer.StartFrameSync(reader, 67, 0);
        }
        void Walk(int x, int y) {
            const FVector here = client.Hero().Position();
            client.world.IO->UserHeroControl(here, here + FVector::FromWhole(x, y),
                                             WeaponTypeAssignment::None, FVector());
        }
        TestClient client;
        WorldReader reader{client};
        VexaSyncInputClient writer;
    };

    template <class Condition>
    bool WorkUntil(const Condition& condition) {
        return WaitUntil([&] {
            network.Work();
            app.Frame(1);
            return condition();
        });
    }
    // Plays until the given player has seen so many frames.
    void Play(Player& player, int frames) {
        for (; frames > 0; --frames) {
            relay.Tick();
            EXPECT_TRUE(WorkUntil([&] { return player.client.world.Frame() == relay.frameCount; }));
        }
    }
    void ChooseHero(Player& player) {
        const WorldPlayerTO record = TestMatch::MakePlayer(player.client.playerId);
        Play(player, 2);
        player.client.world.IO->UserJoinTeam(record, player.client.playerId);
        const auto joined = [&] { return player.client.world.Players->User() != nullptr; };
        while (!joined()) Play(player, 1);
        player.client.world.IO->UserChooseHero(*record.characters[0], false);
        while (!player.client.world.Players->UserEntity()) Play(player, 1);
    }

    TestMatch content{TestContent(), 0};
    TestMatchApp app;
    TestRelay relay;
    UdpFront network{relay};
};

TEST_F(OnlineMatchTest, WhoLosesTheConnectionComesBackIntoTheSameWorld) {
    relay.setup = TestMatchApp::Setup().ToBytes();
    relay.framesPerPage = 40;
    Player one(*this, 1);
    Player two(*this, 2);
    ChooseHero(one);
    ChooseHero(two);
    two.reader.events.Take();
    for (int i = 0; i < 60; ++i) {
        if (i == 30) network.DropNewest();
        one.Walk(1, i % 3);
        two.Walk(-1, 0);
        Play(one, 1);
    }
    Play(two, 1);
    EXPECT_EQ(two.reader.events.Take(), "resumed");
    two.writer.SetPaused(true);
    Play(one, 100);
    two.writer.SetPaused(false);
    Play(two, 10);
    Play(one, 1);
    Play(two, 1);
    EXPECT_TRUE(WorkUntil([&] { return one.client.world.Frame() == relay.frameCount; }));

    EXPECT_EQ(one.reader.hashes.size(), static_cast<size_t>(relay.frameCount));
    EXPECT_EQ(one.reader.hashes, two.reader.hashes);
    EXPECT_EQ(two.reader.events.Take(), "paused, resumed");
    EXPECT_EQ(one.client.errors, std::vector<std::string>());
}

TEST_F(OnlineMatchTest, ABadNetworkChangesNothing) {
    using std::chrono::milliseconds;
    relay.setup = TestMatchApp::Setup().ToBytes();
    network.faults = {.delay = milliseconds(3),
                      .jitter = milliseconds(5),
                      .loss = 0.1,
                      .duplicated = 0.05,
                      .truncated = 0.05};
    Player one(*this, 1);
    Player two(*this, 2);
    ChooseHero(one);
    ChooseHero(two);
    for (int i = 0; i < 40; ++i) {
        one.Walk(1, i % 3);
        two.Walk(-1, 0);
        relay.Tick();
        const SteadyTime next = SteadyTime::clock::now() + milliseconds(10);
        EXPECT_TRUE(WorkUntil([&] { return SteadyTime::clock::now() >= next; }));
    }
    Play(one, 1);
    Play(two, 1);
    EXPECT_TRUE(WorkUntil([&] { return one.client.world.Frame() == relay.frameCount; }));
    EXPECT_GT(one.client.world.Players->User()->LastEntityControlledFrame, 0u);  // he has walked
    EXPECT_EQ(one.reader.hashes.size(), static_cast<size_t>(relay.frameCount));
    EXPECT_EQ(one.reader.hashes, two.reader.hashes);
    EXPECT_EQ(two.client.errors, std::vector<std::string>());
}

}  // namespace
}  // namespace grindle
