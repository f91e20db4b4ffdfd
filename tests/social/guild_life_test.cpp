// Two players and the services, over real sockets: what one does in a guild, the other sees.
#include <gtest/gtest.h>

#include "foundation/random/guid.h"
#include "foundation/time/server_time.h"
#include "net/backend/gateway/qz_network.h"
#include "net/backend/support/recorded_network.h"
#include "net/backend/users/user_service.h"
#include "peers/test_services.h"
#include "social/guilds/guild_commands.h"
#include "social/notifications/notification_manager.h"
#include "social/notifications/notification_service.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// One player's device, with a network, services and topics of its own. The constructor only sends
// the login; Varnel() stays empty until Until() has let the answer come in.
struct Player {
    explicit Player(const TestServices& peers)
        : network({.host = "127.0.0.1", .port = peers.gateway.Port(), .useSsl = false}, tasklets) {
        services.Register(users);
        services.Register(guilds);
        services.Register(notices);
        services.Connect();
        topics.Start(network);
        users.Execute(std::make_shared<LoginUserServiceCommand>(""));
    }
    const std::string& Varnel() const { return services.Authentication.Varnel; }
    // Makes a new member at each call from the current Varnel(), so it is of use only after the
    // login was answered.
    GuildMemberPtr Member() const {
        AllianceMemberTO record;
        record.data.Make().varnel = Varnel();
        record.data->name = "Fox";
        return std::make_shared<GuildMember>(record);
    }
    // Writes all that is heard into one string: the text of a chat, "+" for a join and "-" for a
    // leave. The topic is named after the guild's id, so players of one guild meet there. The
    // handlers hold this, so a Player must stay where it is in memory.
    void Follow(const std::string& guild) {
        topic = topics.AddTopic("chat_" + guild, std::chrono::hours(1), 50);
        topic->Register<ChatNotification>(
            [this](const ChatNotification& chat, NotificationPeriod) { heard += chat.message; });
        topic->Register<PlayerJoinedAllianceNotification>(
            [this](const auto&, NotificationPeriod) { heard += "+"; });
        topic->Register<PlayerLeftAllianceNotification>(
            [this](const auto&, NotificationPeriod) { heard += "-"; });
    }
    // Needs Follow() first, as topic is null until then. Each message gets an id of its own, even
    // if its text was said before.
    void Say(const std::string& text) {
        ChatNotification chat;
        chat.id = NewGuid();
        chat.message = text;
        chat.timestampMsecs = ServerTime::NowMs();
        topic->Send(std::move(chat), true);
        notices.Flush();
    }

    // The order of these members matters: network is built from tasklets, services from network
    // and handler, and topics from tasklets and notices. They are destroyed the other way round,
    // so each goes before what it uses.
    Tasklets tasklets;
    QZNetwork network;
    RecordedHandler handler;
    UserService users;
    GameAllianceService guilds;
    NotificationService notices;
    RpcServices services{network, handler, {}};
    NotificationManager topics{tasklets,
                               {.Mode = NotificationConfiguration::NotificationMode::ServerPush},
                               notices,
                               ServerTime::Instance()};
    std::shared_ptr<NotificationTopic> topic;
    std::string heard;
};

struct GuildLife : testing::Test {
    // Nothing moves by itself in these tests: the services work and the players' tasklets step
    // only in this loop. It gives up after 20,000 rounds of at least half a millisecond, which is
    // 10 seconds or more. The condition is asked before each round and once more at the end, so it
    // must bear being asked again after it was true.
    template <class Condition>
    bool Until(const Condition& condition) {
        const auto start = std::chrono::steady_clock::now();
        for (int i = 0; i < 20'000 && !condition(); ++i) {
            std::this_thread::sleep_for(std::chrono::microseconds(500));
            peers.Work();
            const double seconds =
                std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
            for (Player* player : {&ann, &bob}) {
                player->tasklets.BeginFrame(seconds, seconds);
                player->tasklets.Step();
                player->tasklets.StepEndOfFrame();
            }
        }
        return condition();
    }
    // Ann founds a guild, which Bob finds and joins.
    void Meet() {
        // Member() copies Varnel(), so both logins have to be answered before any command is made.
        ASSERT_TRUE(Until([&] { return !ann.Varnel().empty() && !bob.Varnel().empty(); }));
        AllianceTO record;
        record.data.Make().name = "Foxes";
        const auto own = std::make_shared<Guild>(record);
        ann.guilds.Execute(std::make_shared<CreateAllianceCommand>(own, ann.Member(), [] {}));
        // The service gives the guild its id, and Follow() needs that id for the name of the
        // topic.
        ASSERT_TRUE(Until([&] { return !own->Id().empty(); }));
        ann.Follow(own->Id());
        bob.guilds.Execute(
            std::make_shared<GetAllianceRecommendationsCommand>([&](std::vector<GuildPtr> found) {
                for (const GuildPtr& each : found) {
                    // Bob gets a Guild object of his own for the guild that Ann founded, so guild
                    // and own are two copies with separate member lists.
                    if (each->Data().name == "Foxes") guild = each;
                }
            }));
        ASSERT_TRUE(Until([&] { return guild != nullptr; }));
        bob.guilds.Execute(std::make_shared<JoinAllianceRequestCommand>(guild, bob.Member(),
                                                                        [](JoinAllianceResult) {}));
        // One and not two: Bob's copy was never asked for its members, so it holds only Bob
        // himself, added when he joined.
        ASSERT_TRUE(Until([&] { return guild->Members().size() == 1; }));
        bob.Follow(guild->Id());
        // Bob hears of his own joining too, although he follows the topic only afterwards. From
        // here on both strings hold exactly one "+".
        ASSERT_TRUE(Until([&] { return ann.heard == "+" && bob.heard == "+"; }));
    }

    CapturedLog log{LogLevel::Error};
    TestServices peers;
    Player ann{peers};
    Player bob{peers};
    GuildPtr guild;
};

TEST_F(GuildLife, IsSeenByAllMembers) {
    Meet();
    ann.Say("a");
    bob.Say("b");
    // The "+" of the joining and two letters make three. Only the length is compared, as the
    // letters may come in either order.
    EXPECT_TRUE(Until([&] { return ann.heard.size() == 3 && bob.heard.size() == 3; }));
    // The front member of Bob's copy is Bob, the only one in it.
    bob.guilds.Execute(
        std::make_shared<LeaveAllianceCommand>(guild, guild->Members().front(), [] {}));
    EXPECT_TRUE(Until([&] { return ann.heard.back() == '-'; }));
    // A name counts once, and nobody is in two guilds.
    const auto refused = std::make_shared<CreateAllianceCommand>(guild, bob.Member(), [] {});
    // Bob has left his guild by now, so what stands in his way is the name and not a membership.
    std::string told;
    refused->CustomErrorHandler = [&](int, const std::string& message) { told = message; };
    bob.guilds.Execute(refused);
    EXPECT_TRUE(Until([&] { return !told.empty(); }));
    EXPECT_EQ(told, "This name is taken.");
}

// Both players end up with the same messages, none missing and none twice.
TEST_F(GuildLife, GoesOnWhereTheConnectionIsCutAgainAndAgain) {
    Meet();
    peers.switches.Set("push=twice");
    for (char text = 'a'; text <= 'p'; ++text) {
        // Character codes decide: 'd' is 100, so the switch is set again before d, h, l and p.
        if (text % 4 == 0) peers.switches.Set("notificationservice=hang-up,once");
        (text % 3 == 0 ? bob : ann).Say(std::string(1, text));
        // Lets 20 rounds pass: the 21st question is the first to be answered with true. The
        // counter sits behind a pointer because a lambda that is not mutable cannot change what it
        // captured by value.
        Until([frames = std::make_shared<int>(0)] { return ++*frames > 20; });
    }
    // Works on a copy, so heard keeps the order of arrival for the failure message. "+" sorts
    // before the letters.
    const auto sorted = [](std::string heard) {
        std::ranges::sort(heard);
        return heard;
    };
    EXPECT_TRUE(Until([&] {
        return sorted(ann.heard) == "+abcdefghijklmnop" && sorted(bob.heard) == "+abcdefghijklmnop";
    })) << ann.heard
        << " " << bob.heard;
}

}  // namespace
}  // namespace grindle
