#include <gtest/gtest.h>

#include "config/transfer/profile.h"
#include "foundation/time/server_time.h"
#include "net/backend/support/recorded_network.h"
#include "social/notifications/notification_manager.h"
#include "social/notifications/notification_service.h"
#include "support/captured_log.h"
#include "support/hex.h"
#include "support/test_clock.h"

namespace grindle {
namespace {

using std::chrono::milliseconds;

ChatNotification Say(const std::string& id, int64_t time, const std::string& text = "hi") {
    ChatNotification chat;
    chat.id = id;
    chat.timestampMsecs = time;
    chat.message = text;
    return chat;
}
TopicNotifications Tell(const std::string& topic, std::initializer_list<ChatNotification> chats) {
    TopicNotifications told;
    told.topicId = topic;
    for (const ChatNotification& chat : chats) {
        told.notifications.emplace_back(AnyBox(new ChatNotification(chat)));
    }
    return told;
}

struct Notifications : testing::Test {
    Notifications() {
        services.Register(service);
        services.Authentication = {.Ticket = "T", .Varnel = "v1"};
        manager.Start(network);
    }
    void Frame(double seconds = 0) {
        tasklets.BeginFrame(seconds, seconds);
        tasklets.Step();
        tasklets.StepEndOfFrame();
    }
    void Push(const TopicNotifications& told) {
        NetworkResponse message;
        message.payload = told.ToBytes();
        network.OnPushMessageReceived.Dispatch(message);
    }
    // The topics that were asked for in the last batch.
    Box<PollReq> Polled() const {
        const auto batch = network.Last<BatchRequest>();
        return FromBytes<PollReq>(*batch->requests.back()->body);
    }
    void AnswerPoll(std::initializer_list<TopicNotifications> topics) {
        PollResp answer;
        for (const auto& topic : topics) answer.notifications.emplace_back(topic);
        network.AnswerCall(answer);
    }
    std::shared_ptr<NotificationTopic> Follow(const std::string& id, size_t kept) {
        auto topic = manager.AddTopic(id, milliseconds(10'000), kept);
        topic->Register<ChatNotification>([this](const ChatNotification& chat, NotificationPeriod) {
            if (chat.message == "throw") throw Error("A bad handler.");
            heard += chat.id + " ";
        });
        return topic;
    }

    CapturedLog log;
    TestClock clock;
    ServerTime time{clock};
    Tasklets tasklets;
    RecordedNetwork network;
    RecordedHandler handler;
    NotificationService service;
    RpcServices services{network, handler, {}};
    NotificationManager manager{tasklets,
                                {.Mode = NotificationConfiguration::NotificationMode::ServerPush},
                                service,
                                time,
                                clock};
    std::string heard;
};

TEST_F(Notifications, TravelAsTheServicesWriteThem) {
    ChatNotification chat = Say("n1", 1000);
    PlayerBasicInfoTO& player = chat.player.Make();
    player.varnel = "v1";
    player.name = "Fox";
    player.avatarId = 3;
    const std::string bytes =
        "08 65 12 11 0A 0B 0A 02 76 31 12 03 46 6F 78 18 03 12 02 68 69 1A 02 6E 31 20 E8 07";
    EXPECT_EQ(Text(chat.ToBytes()), bytes);
    EXPECT_EQ(Text(Tell("chat_g1", {chat}).ToBytes()),
              "0A 07 63 68 61 74 5F 67 31 10 00 22 1C " + bytes);
    // A notice of an unknown kind keeps who sent it and when.
    const auto unknown = FromBytes<TopicNotifications>(
        Hex("0A 01 74 10 00 22 0C 08 63 12 02 08 01 1A 02 6E 39 20 05"));
    EXPECT_EQ(unknown->notifications.front()->id, "n9");
}

TEST_F(Notifications, CountOnceAndComeInOrder) {
    const auto topic = Follow("chat", 2);
    Push(Tell("chat", {Say("c", 30), Say("a", 10), Say("b", 20)}));
    Push(Tell("chat", {Say("b", 20), Say("x", 40, "throw"), Say("d", 50)}));
    Push(Tell("nobody", {Say("n", 60)}));
    EXPECT_EQ(heard, "a b c d ");
    ASSERT_EQ(topic->Notifications().size(), 2u);
    EXPECT_EQ(topic->Notifications()[0]->id, "x");
    // A notice of one's own is heard at once, and not again when it comes back.
    topic->Send(Say("own", 70), true);
    Push(Tell("chat", {Say("own", 70)}));
    EXPECT_EQ(heard, "a b c d own ");
    EXPECT_THROW(topic->Register<ChatNotification>({}), ArgumentError);
}

struct Written {
    Bytes bytes;
    const Bytes& ToBytes() const { return bytes; }
};

// A notice that is pushed, or in an answer, breaks off in the middle of its message.
TEST_F(Notifications, ThatCannotBeReadCostNobodyTheOthers) {
    Follow("chat", 5);
    Frame();
    const auto damaged = [](const TopicNotifications& told) {
        Bytes bytes = told.ToBytes();
        const std::string_view text = "broken";
        const auto found = std::search(bytes.begin(), bytes.end(), text.begin(), text.end());
        found[-1] = 0x7f;  // its length
        return bytes;
    };
    NetworkResponse message;
    message.payload = damaged(Tell("chat", {Say("a", 1), Say("b", 2, "broken"), Say("c", 3)}));
    network.OnPushMessageReceived.Dispatch(message);
    EXPECT_EQ(heard, "a c ");

    const Bytes told = damaged(Tell("chat", {Say("d", 4, "broken"), Say("e", 5)}));
    Bytes answer = {0x0a, static_cast<uint8_t>(told.size())};
    answer.insert(answer.end(), told.begin(), told.end());
    network.AnswerCall(Written{answer});
    EXPECT_EQ(heard, "a c e ");
}

TEST_F(Notifications, OfTheTimeBeforeAreAskedForTogether) {
    Follow("one", 5);
    Follow("two", 50);
    Frame();
    const auto polled = Polled();
    ASSERT_EQ(polled->topics.size(), 2u);
    EXPECT_EQ(polled->topics[1]->fetchSize, 50u);
    const int64_t now = time.GetCurrentTimeLongMs();
    EXPECT_EQ(polled->topics[1]->fromMsecs, now - 10'000);
    EXPECT_GT(polled->topics[1]->untilMsecs, now);  // until the service knows who follows
    AnswerPoll({Tell("one", {Say("late", 1)})});
    EXPECT_EQ(heard, "late ");
}

TEST_F(Notifications, AreCaughtUpWithAfterALoss) {
    Follow("kept", 7);
    manager.AddTopic("passing");
    Frame();
    AnswerPoll({});
    const UtcTime lastMessage = clock.UtcNow();
    clock.passed += std::chrono::seconds(90);
    time.SetCurrentTime(5'000'000);  // the device's own clock is wrong
    network.OnNetworkConnectedAfterRetry.Dispatch(lastMessage);
    Frame();
    const auto polled = Polled();
    ASSERT_EQ(polled->topics.size(), 2u);
    EXPECT_EQ(polled->topics[0]->fromMsecs, 5'000'000 - 90'000 - 10'000);  // it may have been late
    EXPECT_EQ(polled->topics[0]->fetchSize, 7u);
    EXPECT_EQ(polled->topics[1]->fetchSize, 50u);
}

// Nobody follows the topic before, and what is told until then is in no other answer.
TEST_F(Notifications, ThatHadToWaitForAnAnswerAreAskedForUntilTheyAreFollowed) {
    Follow("chat", 5);
    Frame();
    network.OnNetworkConnectedAfterRetry.Dispatch(clock.UtcNow());
    clock.passed += std::chrono::seconds(90);
    AnswerPoll({});
    Frame();
    EXPECT_GT(Polled()->topics[0]->untilMsecs, time.GetCurrentTimeLongMs());
}

TEST_F(Notifications, GoOnAfterAPollThatFailed) {
    Follow("one", 5);
    Frame();
    network.Answer({}, GatewayStatus::GW_UNDER_MAINTENANCE);
    Frame();
    Follow("two", 5);
    Frame();
    EXPECT_EQ(Polled()->topics.size(), 2u);  // also what was not answered
    AnswerPoll({});
}

// A silent service is asked again, or nobody would know that it is back.
TEST_F(Notifications, AreAskedForAfterAMessageWithoutAnAnswer) {
    const auto topic = Follow("chat", 5);
    Frame();
    AnswerPoll({});
    topic->Send(Say("own", 70), true);
    service.Flush();
    network.sent.back().listener.onCancelled();
    EXPECT_FALSE(service.IsWorking());
    Frame();
    Frame(6);
    AnswerPoll({Tell("chat", {Say("own", 70), Say("missed", 80)})});
    EXPECT_TRUE(service.IsWorking());
    EXPECT_EQ(heard, "own missed ");
}

// The service has hung up on the player, and the connection is back at once.
TEST_F(Notifications, ThatWereRefusedWaitAlsoOverANewConnection) {
    Follow("one", 5);
    Frame();
    network.sent.back().listener.onCancelled();
    Frame();
    const size_t sent = network.sent.size();
    for (int i = 0; i < 3; ++i) {
        network.OnNetworkConnectedAfterRetry.Dispatch(clock.UtcNow());
        service.Flush();
        Frame(1);
    }
    EXPECT_EQ(network.sent.size(), sent);
    Frame(6);
    ASSERT_EQ(network.sent.size(), sent + 1);
    EXPECT_EQ(network.Last<BatchRequest>()->requests.size(), 2u) << "he follows, and asks";
    AnswerPoll({});
}

// Each attempt waits longer than the last, until one succeeds.
TEST_F(Notifications, AreFollowedAsSoonAsTheServiceLetsHim) {
    const auto refuse = [&] {
        const auto batch = network.Last<BatchRequest>();
        BatchResponse answer;
        for (const auto& request : batch->requests) {
            Response& response = answer.responses.emplace_back().Make();
            response.id = request->id;
            response.error.Make().code = 429;
        }
        network.Answer(answer.ToBytes());
    };
    Follow("one", 5);
    Frame();
    refuse();
    Frame();
    const size_t sent = network.sent.size();
    Frame(4);
    EXPECT_EQ(network.sent.size(), sent);
    Frame(6);
    const auto batch = network.Last<BatchRequest>();
    ASSERT_EQ(batch->requests.size(), 2u);
    EXPECT_EQ(FromBytes<Subscribe>(*batch->requests[0]->body)->topicId, "one");
    refuse();
    Frame(6);
    Frame(15);
    EXPECT_EQ(network.sent.size(), sent + 1);
    Frame(17);
    EXPECT_EQ(network.sent.size(), sent + 2);
    AnswerPoll({});
}

}  // namespace
}  // namespace grindle
