#pragma once

#include <string>
#include <utility>
#include <vector>

#include "foundation/http/http_client.h"

namespace grindle {

// Answers everything at once with the same text, or fails while there is none.
struct ScriptedHttp : HttpClient {
    std::string answer;
    int status = 200;
    std::vector<std::string> asked;  // the addresses
    HttpClient* other = nullptr;     // answers in its place

    std::shared_ptr<const HttpExchange> Send(HttpRequest request) override {
        asked.push_back(request.url);
        if (other) return other->Send(std::move(request));
        const auto exchange = std::make_shared<HttpExchange>();
        HttpReply reply;
        if (answer.empty()) {
            reply.error = "Nobody answers.";
        } else {
            reply = {.status = status, .body = {answer.begin(), answer.end()}};
        }
        exchange->Finish(std::move(reply));
        return exchange;
    }
};

}  // namespace grindle
