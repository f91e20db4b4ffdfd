/*
 * Checks what GameWebService sends and how it judges what comes back, without a network. The
 * fixture's Send sets the reply of a recorded HTTP client, runs the request as a tasklet and
 * returns it, so that a test can look at the request, at what the client recorded and at the log.
 */
#include "protostore/json/game_web_service.h"

#include <gtest/gtest.h>

#include "foundation/http/recorded_http_client.h"
#include "foundation/routines/tasklets.h"
#include "protostore/records/sample.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

class GameWebServiceTest : public testing::Test {
  protected:
    using Request = GameWebService::Request;

    std::shared_ptr<Request> Send(std::shared_ptr<Request> request, HttpReply reply) {
        // Refers to the reply of this call and is valid only until Send returns; each Send sets
        // its own before it starts the tasklet.
        http.answer = [&](const HttpRequest&) { return reply; };
        tasklets.StartTasklet(web.SendRequest(request));
        tasklets.BeginFrame(0, 0);
        // The tests read the outcome right after this, so the whole exchange has to end within a
        // single step.
        tasklets.Step();
        return request;
    }
    std::shared_ptr<Request> Get(int64_t status, std::string_view body, std::string error = "") {
        return Send(std::make_shared<Request>("https://game/file"),
                    {.status = status, .body = {body.begin(), body.end()}, .error = error});
    }

    CapturedLog log;
    Tasklets tasklets;
    RecordedHttpClient http;
    GameWebService web{http};
};

TEST_F(GameWebServiceTest, PostsRecordsInPlainAscii) {
    Child body;
    body.id = 7;
    const auto request = Send(std::make_shared<Request>("https://game/sync", &body),
                              {.status = 200, .body = {'{', '}'}});
    EXPECT_FALSE(request->HasResponseError());
    EXPECT_TRUE(request->GetDeserializedResponse<Child>());
    const HttpRequest& sent = http.requests.back();
    EXPECT_EQ(std::string(sent.body->begin(), sent.body->end()), R"({"id":7})");
    EXPECT_EQ(sent.headers, std::vector<std::string>{"Content-Type: application/json"});
    EXPECT_EQ(log.Take(), "SendRequest {\"id\":7} to https://game/sync\nRECEIVED: {}\n");

    Sample sample;
    sample.text = "é\n😀";
    // The constructor alone fills the body; nothing is sent here. The emoji is U+1F600, beyond 16
    // bits, so JSON needs two escapes: 0xF600 remains after taking off 0x10000, and its halves of
    // ten bits give d83d and de00.
    EXPECT_NE(Request("", &sample).body->find(R"("text":"\u00e9\n\ud83d\ude00")"),
              std::string::npos);
}

TEST_F(GameWebServiceTest, SecretsDoNotTravelInTheClear) {
    // Plain HTTP is allowed only to this machine itself. The traps are hosts that merely begin
    // like a local one, a local address before an "@", where it is just a user name, and an
    // address in the local network, which is still another machine.
    const struct {
        const char* url;
        bool isSent;
    } cases[] = {
        {"https://game.example/sync", true},      {"http://game.example/sync", false},
        {"http://127.0.0.1:8080/sync", true},     {"http://localhost/sync", true},
        {"http://[::1]:8080/sync", true},         {"http://127.0.0.1@game.example/", false},
        {"http://localhost.example/sync", false}, {"http://192.168.0.7/sync", false},
    };
    for (const auto& [url, isSent] : cases) {
        const auto request = std::make_shared<Request>(url);
        request->isSecret = true;
        // Cleared so that the count below belongs to this case alone.
        http.requests.clear();
        Send(request, {.status = 200});
        EXPECT_EQ(http.requests.size(), isSent ? 1U : 0U) << url;
        EXPECT_EQ(request->HasResponseError(), !isSent) << url;
    }
}

TEST_F(GameWebServiceTest, OnlyStatus200Succeeds) {
    // Even 204 is a failure. A JSON error in the body replaces the HTTP status with its own code
    // and message, and a code of 200 in there makes it no success. A transport error counts even
    // with status 200.
    const struct {
        int64_t status;
        const char* body;
        const char* transportError;
        int64_t code;
        const char* error;
        bool fromService;
    } cases[] = {
        {204, "", "", 204, "HTTP status 204", false},
        {502, "<html>", "", 502, "HTTP status 502", false},
        {500, R"({"code":409,"message":"Taken"})", "", 409, "Taken", true},
        {500, R"({"code":200,"message":"Taken"})", "", 200, "Taken", true},
        {200, "{}", "Cut off", 200, "Cut off", false},
        {0, "", "No network", 0, "No network", false},
    };
    for (const auto& [status, body, transportError, code, error, fromService] : cases) {
        const auto request = Get(status, body, transportError);
        EXPECT_TRUE(request->HasResponseError()) << error;
        EXPECT_EQ(request->responseCode, code) << error;
        EXPECT_EQ(request->responseError, error);
        EXPECT_EQ(request->errorIsFromService, fromService) << error;
        EXPECT_EQ(request->responseString, "") << error;
    }
    // The transfer itself succeeds here; it is reading the record that fails, since null holds
    // none.
    EXPECT_THROW(Get(200, "null")->GetDeserializedResponse<Child>(), JsonFormatError);
}

TEST_F(GameWebServiceTest, TakesBytesAsTheyAreSent) {
    const auto request = std::make_shared<Request>("https://files/1");
    request->expectsBinaryResponse = true;
    Send(request, {.status = 200, .body = std::vector<uint8_t>(1234)});
    EXPECT_TRUE(http.requests.back().keepsEncoding);
    EXPECT_FALSE(http.requests.back().body);
    // No body, so there is no content type to tell either.
    EXPECT_TRUE(http.requests.back().headers.empty());
    EXPECT_EQ(request->responseBytes.size(), 1234U);
    EXPECT_EQ(log.Take(), "SendRequest https://files/1\nRECEIVED: 1,234 bytes.\n");
}

TEST_F(GameWebServiceTest, LogsTheStartOfLongTexts) {
    Get(200, std::string(350, 'x'));
    EXPECT_EQ(log.Take(),
              "SendRequest https://game/file\nRECEIVED: " + std::string(350, 'x') + "\n");
    // One character over the limit of 350: 347 are kept and three dots fill it up again.
    Get(200, std::string(351, 'x'));
    EXPECT_EQ(log.Take(),
              "SendRequest https://game/file\nRECEIVED: " + std::string(347, 'x') + "...\n");
    Sample body;
    body.text = std::string(400, 'x');
    const auto request = Send(std::make_shared<Request>("u", &body), {.status = 200});
    // What is sent has a shorter limit: 297 characters and three dots make 300.
    EXPECT_EQ(log.Take(),
              "SendRequest " + request->body->substr(0, 297) + "... to u\nRECEIVED: \n");
}

}  // namespace
}  // namespace grindle
