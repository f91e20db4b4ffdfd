#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/routines/routine.h"
#include "foundation/time/date_time.h"

namespace grindle {

struct HttpRequest {
    std::string url;
    std::optional<std::vector<uint8_t>> body;  // is posted; without one it is a GET
    std::vector<std::string> headers;          // "Content-Type: application/json"
    size_t maxReplySize = 64 << 20;
    double secondsGiven = 0;  // for all of it; 0: as long as something comes
    bool keepsEncoding =
        false;  // the reply's body stays as it was sent, also when it is compressed
};

struct HttpReply {
    int64_t status = 0;  // none when there was no answer
    std::vector<uint8_t> body;
    std::string error;             // why there is no complete answer
    std::optional<DateTime> date;  // by the clock of who answered

    std::string_view Text() const {
        return {reinterpret_cast<const char*>(body.data()), body.size()};
    }
};

// A request on its way, which routines may wait for.
class HttpExchange : public Waitable {
  public:
    bool Finished() const override { return finished_.load(std::memory_order_acquire); }
    // How much of the answer has arrived, from 0 to 1.
    float Progress() const { return progress_; }
    // The reply, once the exchange is finished.
    const HttpReply& Reply() const { return reply_; }

    // For HTTP clients: finishing is the last thing that they do with an exchange.
    void Finish(HttpReply reply) {
        reply_ = std::move(reply);
        progress_ = 1;
        finished_.store(true, std::memory_order_release);
    }
    void SetProgress(float progress) { progress_ = progress; }

  private:
    HttpReply reply_;
    std::atomic<float> progress_{0};
    std::atomic<bool> finished_{false};
};

// Speaks HTTP and HTTPS, and nothing else whatever an address may say.
class HttpClient {
  public:
    virtual ~HttpClient() = default;
    // Sending never throws: what goes wrong is in the reply.
    virtual std::shared_ptr<const HttpExchange> Send(HttpRequest request) = 0;
};

// The client that uses the network, from a thread of its own. Requests under way when it ends fail.
std::unique_ptr<HttpClient> MakeHttpClient();

}  // namespace grindle
