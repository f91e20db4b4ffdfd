#include "net/backend/rpc/abstract_rpc_service.h"

#include <gtest/gtest.h>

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
    bool isBroken = false;
};

// Notes what reaches it.
struct Question : AbstractRpcCommand<SyncReq, SyncReq> {
    int RpcTypeCode() const override { return 1; }
    void PopulateRequest(SyncReq&) override {}
    void HandleResponse(SyncReq* answer) override {
        heard += answer ? "answer:" + answer->newPlayerName : "nothing";
    }
    bool ReceivedError(const RpcError& error) override {
        heard += "error:" + std::to_string(error.code) + " ";
        return goesOn;
    }
    void HandleMocked() override {
        SyncReq answer;
        answer.newPlayerName = "mocked";
        Answer(std::move(answer));
    }
    std::string heard;
    bool goesOn = false;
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
    RpcServices services{network, handler, {}};
};

TEST_F(RpcServiceTest, SendsTheBytesThatServicesExpect) {
    game.Execute(std::make_shared<SyncCommand>());
    ASSERT_EQ(network.sent.size(), 1U);
    const auto& [header, payload, listener] = network.sent.front();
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
    EXPECT_EQ(Ids(*network.Last<BatchRequest>()), "1 2 in 3");
    game.Execute(std::make_shared<SyncCommand>());
    EXPECT_EQ(Ids(*network.Last<BatchRequest>()), "4 in 5");

    // What wants an answer takes along what waits.
    Queue(1);
    game.Execute(std::make_shared<SyncCommand>());
    EXPECT_EQ(Ids(*network.Last<BatchRequest>()), "6 7 in 8");

    Queue(10);
    services.Update(4.9);
    EXPECT_EQ(network.sent.size(), 3U);
    services.Update(0.2);
    EXPECT_EQ(network.sent.size(), 4U);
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
        made.body = ann.ToBytes();
        return made;
    };
    BatchResponse good, refused, missing, broken;
    good.responses = {response(1, false)};
    refused.responses = {response(1, true)};
    missing.responses = {response(99, true)};
    broken.error.Make().code = 8;
    const struct {
        Bytes answer;
        const char* heard;
        const char* told = "";
        GatewayStatus status = GatewayStatus::GW_OK;
        bool goesOn = false;
    } cases[] = {
        {good.ToBytes(), "answer:Ann"},
        {refused.ToBytes(), "error:7 "},
        {.answer = refused.ToBytes(), .heard = "error:7 answer:Ann", .goesOn = true},
        {missing.ToBytes(), "error:-1 ", "7: "},
        {broken.ToBytes(), "error:8 ", "8: "},
        {good.ToBytes(), "", "", GatewayStatus::GW_UNDER_MAINTENANCE},
        {{}, ""},
        {{0xFF, 0xFF}, ""},
    };
    for (const auto& [answer, heard, told, status, goesOn] : cases) {
        GameService service;
        RpcServices own(network, handler, {});
        own.Register(service);
        const auto question = std::make_shared<Question>();
        question->goesOn = goesOn;
        service.Execute(question);
        EXPECT_THROW(service.Execute(question), Error);
        EXPECT_FALSE(question->Finished());
        network.Answer(answer, status);
        EXPECT_TRUE(question->Finished()) << heard;
        EXPECT_EQ(question->heard, heard);
        EXPECT_EQ(std::exchange(handler.told, {}), told);
    }
    const auto question = std::make_shared<Question>();
    game.Execute(question);
    network.sent.back().listener.onCancelled();
    EXPECT_TRUE(question->Finished());
    EXPECT_EQ(question->heard, "");
}

TEST_F(RpcServiceTest, ACommandThatFailsStopsNoOther) {
    const auto broken = std::make_shared<Report>();
    broken->isBroken = true;
    game.Queue(broken);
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
