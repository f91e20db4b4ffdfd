#pragma once

#include <functional>
#include <vector>

#include "foundation/http/http_client.h"

namespace grindle {

// For tests: keeps what was sent and answers at once; without an answer there is no network.
class RecordedHttpClient : public HttpClient {
  public:
    std::vector<HttpRequest> requests;
    std::function<HttpReply(const HttpRequest& request)> answer;

    std::shared_ptr<const HttpExchange> Send(HttpRequest request) override {
        const auto exchange = std::make_shared<HttpExchange>();
        requests.push_back(std::move(request));
        exchange->Finish(answer ? answer(requests.back()) : HttpReply{.error = "No network."});
        return exchange;
    }
};

}  // namespace grindle
