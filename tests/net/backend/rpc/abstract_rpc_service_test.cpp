/*
 * Checks how RpcServices packs commands into batches, sends them and leads the answers back.
 * RecordedNetwork keeps what was sent, and the test plays the service: it fills a BatchResponse
 * and hands it to network.Answer. Queue lets a command wait for others, whereas Execute sends it
 * at once along with those that wait. A response finds its command by id, and ids come from one
 * counter that starts at 1 and numbers the batches too, so the tests can write them down
 * beforehand.
 */
#include "net/backend/rpc/abstract_rpc_service.h"

#include <gtest/gtest.h>

#include "foundation/time/server_time.h"
#include "net/backend/game/game_service.h"
#include "net/backend/support/recorded_network.h"
#include "support/captured_log.h"
#include "support/hex.h"

namespace grindle {
namespace {

struct Report : AbstractAuditCommand<SyncReq> {
    int RpcTypeCode() const override { return 9; }
    void PopulateRequest(SyncReq& request) override {
        if (isBroken) throw Error("Nothing to report.");
        request.newPlayerName = "Ann";
    }
    AfterError ReceivedError(const RpcError& error) override {
        refused = error.code;
        return AfterError::End;
    }
    bool isBroken = false;
    int refused = 0;
};

// A command that notes what reaches it.
struct Question : AbstractRpcCommand<SyncReq, SyncReq> {
    int RpcTypeCode() const override { return 1; }
    void PopulateRequest(SyncReq&) override {}
    void HandleResponse(SyncReq* answer) override {
        // The answer is null when the response has no body, as in EachCommandHearsOfItsOwnRefusal.
        heard += answer ? "answer:" + answer->newPlayerName : "nothing";
    }
    AfterError ReceivedError(const RpcError& error) override {
        heard += "error:" + std::to_string(error.code) + " ";
        // End leaves it at the error; ReadBody lets HandleResponse run as well, on the body that
        // came with the error.
        return afterError;
    }
    void HandleMocked() override {
        SyncReq answer;
        answer.newPlayerName = "mocked";
        // Leads to HandleResponse, as a real answer would.
        Answer(std::move(answer));
    }
    std::string heard;
    AfterError afterError = AfterError::End;
};

class RpcServiceTest : public testing::Test {
  protected:
    RpcServiceTest() {
        services.Register(game);
        services.Authentication = {.Ticket = "T", .Varnel = "v1"};
    }
    static std::string Ids(const BatchRequest& batch) {
        std::string ids;
        for (const auto& request : batch.requests) ids += std::to_string(request->id) + " ";
        return ids + "in " + std::to_string(batch.id);
    }
    void Queue(int count) {
        for (int i = 0; i < count; ++i) game.Queue(std::make_shared<Report>());
    }

    CapturedLog log;
    RecordedNetwork network;
    RecordedHandler handler;
    GameService game;
    // Built from the network and the handler, so it is declared after them and destroyed before
    // them.
    RpcServices services{network, handler, {}};
};

TEST_F(RpcServiceTest, SendsTheBytesThatServicesExpect) {
    game.Execute(std::make_shared<SyncCommand>());
    ASSERT_EQ(network.sent.size(), 1U);
    const auto& [header, payload, listener] = network.sent.front();
    // Field 5 (tag 2A) is a message of eight bytes, and after it field 6 (tag 32) holds the
    // ticket, 54 being T. The bytes before and after are left open.
    EXPECT_NE(Text(payload).find("22 00 2A 08 08 01 12 00 18 01 22 00 32 01 54"), std::string::npos)
        << Text(payload);
    EXPECT_EQ(header.service, "gameservice");
    EXPECT_EQ(header.authentication, "T");
    EXPECT_EQ(header.varnel, "v1");
    EXPECT_EQ(header.version, "0.2.1.1514");
    EXPECT_THROW(services.Register(game), Error);
}

TEST_F(RpcServiceTest, GathersWhatCanWait) {
    Queue(2);
    EXPECT_TRUE(network.sent.empty());
    game.Flush();
    // The batch takes its number after its requests, so the next command gets 4.
    EXPECT_EQ(Ids(*network.Last<BatchRequest>()), "1 2 in 3");
    game.Execute(std::make_shared<SyncCommand>());
    EXPECT_EQ(Ids(*network.Last<BatchRequest>()), "4 in 5");

    // A command that wants an answer takes along what waits.
    Queue(1);
    game.Execute(std::make_shared<SyncCommand>());
    EXPECT_EQ(Ids(*network.Last<BatchRequest>()), "6 7 in 8");

    Queue(10);
    // 4.9 seconds are too short and 5.1 are enough, so the longest wait lies in between.
    services.Update(4.9);
    EXPECT_EQ(network.sent.size(), 3U);
    services.Update(0.2);
    EXPECT_EQ(network.sent.size(), 4U);
    // Ten commands may wait; the eleventh sends them all at once and goes along itself.
    Queue(11);  // too many to wait
    EXPECT_EQ(network.sent.size(), 5U);
    EXPECT_EQ(network.Last<BatchRequest>()->requests.size(), 11U);
    services.Update(100);
    EXPECT_EQ(network.sent.size(), 5U);
}

TEST_F(RpcServiceTest, EveryCommandEnds) {
    SyncReq ann;
    ann.newPlayerName = "Ann";
    const auto response = [&](int id, bool failed) {
        Response made;
        made.id = id;
        if (failed) made.error.Make().code = 7;
        // Filled even for a refusal, so that the ReadBody case has something to read.
        made.body = ann.ToBytes();
        return made;
    };
    BatchResponse good, refused, missing, broken;
    good.responses = {response(1, false)};
    refused.responses = {response(1, true)};
    // No command has the id 99, so nobody hears its error 7; the question, left without a
    // response, hears -1 instead.
    missing.responses = {response(99, true)};
    broken.error.Make().code = 8;
    const struct {
        Bytes answer;
        const char* heard;
        GatewayStatus status = GatewayStatus::GW_OK;
        AfterError afterError = AfterError::End;
    } cases[] = {
        {good.ToBytes(), "answer:Ann"},
        {refused.ToBytes(), "error:7 "},
        {.answer = refused.ToBytes(),
         .heard = "error:7 answer:Ann",
         .afterError = AfterError::ReadBody},
        {missing.ToBytes(), "error:-1 "},
        {broken.ToBytes(), "error:8 "},
        {good.ToBytes(), "error:-4 ", GatewayStatus::GW_UNDER_MAINTENANCE},
        {{}, "error:-1 "},
        {{0xFF, 0xFF}, "error:-1 "},
    };
    // A bad gateway status outweighs a good body: the question hears -4 and not Ann. An empty or
    // unreadable answer gives -1.
    for (const auto& [answer, heard, status, afterError] : cases) {
        GameService service;
        // New services for each case start the ids afresh, so the question is number 1, as the
        // prepared responses expect.
        RpcServices own(network, handler, {});
        own.Register(service);
        const auto question = std::make_shared<Question>();
        question->afterError = afterError;
        service.Execute(question);
        // A command that is under way cannot be executed again, and the attempt must neither
        // finish it nor leave a trace in heard.
        EXPECT_THROW(service.Execute(question), Error);
        EXPECT_FALSE(question->Finished());
        network.Answer(answer, status);
        EXPECT_TRUE(question->Finished()) << heard;
        EXPECT_EQ(question->heard, heard);
    }
    const auto question = std::make_shared<Question>();
    game.Execute(question);
    network.sent.back().listener.onCancelled();
    EXPECT_TRUE(question->Finished());
    EXPECT_EQ(question->heard, "error:-1 ");
}

// Commands that want no answer hear of their refusal, too.
TEST_F(RpcServiceTest, AnAnswerThatHasWaitedForTheProgramTellsNoTime) {
    constexpr int64_t kHour = 3'600'000;
    const int64_t now = ServerTime::NowMs();
    // True has to come first: the other round sets the shared server time back by an hour, and a
    // later comparison with now would fail.
    for (const bool hasWaited : {true, false}) {
        game.Execute(std::make_shared<SyncCommand>());
        BatchResponse answer;
        answer.serverTime = now - kHour;
        network.Answer(answer.ToBytes(), GatewayStatus::GW_OK, hasWaited);
        // Half an hour leaves room for the running time of the test and still tells the two
        // results apart, which differ by an hour.
        EXPECT_NEAR(ServerTime::NowMs(), hasWaited ? now : now - kHour, kHour / 2);
    }
    // ServerTime outlives this test, so the hour is put back for those that follow.
    ServerTime::Instance().SetCurrentTime(now);
}

TEST_F(RpcServiceTest, EachCommandHearsOfItsOwnRefusal) {
    const auto fine = std::make_shared<Report>();
    const auto refused = std::make_shared<Report>();
    const auto question = std::make_shared<Question>();
    game.Queue(fine);
    game.Queue(refused);
    game.Execute(question);
    BatchResponse answer;
    // The ids 1, 2 and 3 belong to fine, refused and question. Nothing comes for 1, and a Report
    // does not take that for an error, whereas a Question would hear -1.
    for (const int id : {2, 3}) answer.responses.emplace_back().Make().id = id;
    answer.responses[0]->error.Make().code = 429;
    network.Answer(answer.ToBytes());
    EXPECT_EQ(fine->refused, 0);
    EXPECT_EQ(refused->refused, 429);
    EXPECT_EQ(question->heard, "nothing");
}

TEST_F(RpcServiceTest, ACommandThatFailsStopsNoOther) {
    const auto broken = std::make_shared<Report>();
    broken->isBroken = true;
    game.Queue(broken);
    // The request is filled while it is being queued, so the error is in the log already and the
    // command never gets into a batch.
    EXPECT_NE(log.Take().find("Nothing to report."), std::string::npos);
    game.Execute(std::make_shared<Question>());
    EXPECT_EQ(network.Last<BatchRequest>()->requests.size(), 1U);
}

TEST_F(RpcServiceTest, WithoutAServiceCommandsAnswerThemselves) {
    services.Config.Mocked = true;
    const auto question = std::make_shared<Question>();
    game.Execute(question);
    EXPECT_TRUE(question->Finished());
    EXPECT_EQ(question->heard, "answer:mocked");
    EXPECT_TRUE(network.sent.empty());
}

}  // namespace
}  // namespace grindle
