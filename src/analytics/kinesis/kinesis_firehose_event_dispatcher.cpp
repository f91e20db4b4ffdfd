#include "analytics/kinesis/kinesis_firehose_event_dispatcher.h"

#include "analytics/analytic_text.h"
#include "analytics/game_application_analytics.h"
#include "foundation/http/request_signature.h"
#include "foundation/logging/log_exception.h"
#include "foundation/logging/logger.h"
#include "foundation/text/base64.h"
#include "foundation/time/server_time.h"
#include "foundation/time/time_form.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "Analytics/Kinesis";
constexpr const char* kRegion = "us-east-1";  // where the stream is, whatever the pool's is

std::string UrlOf(const std::string& testAddress, const std::string& testPath,
                  const std::string& host) {
    return testAddress.empty() ? "https://" + host + "/" : testAddress + testPath;
}

}  // namespace

KinesisFirehoseEventDispatcher::KinesisFirehoseEventDispatcher(
    const Settings& settings, HttpClient& http, SettingsStore& store, const ServerTime& time,
    const GameApplicationAnalytics& application)
    : stream_(settings.KinesisDeliveryStreamName),
      url_(UrlOf(settings.Address, "/stream",
                 std::string("firehose.") + kRegion + ".amazonaws.com")),
      http_(http),
      application_(application),
      pool_(settings.CognitoIdentityPool,
            UrlOf(settings.Address, "/identity",
                  "cognito-identity." + settings.CognitoRegion + ".amazonaws.com"),
            http, store, time) {
    tasklets_.onError = [this](std::exception_ptr error) {
        LogException("Analytics", error);
        Answer(DeliveryFailure{.reason = "There was an error."});
    };
    Logger::DebugCh(kChannel, "Kinesis Created");
}

bool KinesisFirehoseEventDispatcher::MaySend() const {
    return application_.ShouldSendAnalytics();
}

void KinesisFirehoseEventDispatcher::Work() {
    tasklets_.BeginFrame(0, 0);
    tasklets_.Step();
}

void KinesisFirehoseEventDispatcher::Send(std::string payload, Callback callback) {
    if (payload.empty()) return callback({});
    callback_ = std::move(callback);
    tasklets_.StartTasklet(Deliver(std::move(payload)));
}

void KinesisFirehoseEventDispatcher::Answer(const std::optional<DeliveryFailure>& failure) {
    if (const Callback callback = std::exchange(callback_, nullptr)) callback(failure);
}

Routine KinesisFirehoseEventDispatcher::Deliver(std::string payload) {
    co_await NextFrame{};  // whoever sends has not gone on yet
    co_await pool_.Renew();
    if (!pool_.Get()) {
        Logger::DebugCh(kChannel, "Failed to send event", pool_.Problem());
        Answer(DeliveryFailure{.reason = pool_.Problem()});
        co_return;
    }
    const auto exchange = http_.Send(MakeRequest(payload));
    co_await exchange;
    Answer(Judge(exchange->Reply()));
}

HttpRequest KinesisFirehoseEventDispatcher::MakeRequest(std::string_view payload) const {
    const std::string data =
        ToBase64({reinterpret_cast<const uint8_t*>(payload.data()), payload.size()});
    const std::string body =
        ToJson({{"DeliveryStreamName", stream_}, {"Record", AnalyticParams{{"Data", data}}}});
    const size_t host = url_.find("://") + 3;
    const size_t path = url_.find('/', host);
    const IdentityPool::Credentials& credentials = *pool_.Get();
    const SignedHeaders headers{{"content-type", "application/x-amz-json-1.1"},
                                {"host", url_.substr(host, path - host)},
                                {"x-amz-date", UtcText("%Y%m%dT%H%M%SZ", pool_.Now())},
                                {"x-amz-security-token", credentials.SessionToken},
                                {"x-amz-target", "Firehose_20150804.PutRecord"}};
    const CloudKey key{.id = credentials.AccessKeyId,
                       .secret = credentials.SecretKey,
                       .region = kRegion,
                       .service = "firehose"};
    HttpRequest request{.url = url_,
                        .body = std::vector<uint8_t>(body.begin(), body.end()),
                        .maxReplySize = 1 << 16};
    for (const auto& [name, value] : headers) request.headers.push_back(name + ": " + value);
    request.headers.push_back("authorization: " + Authorize(key, url_.substr(path), headers, body));
    return request;
}

std::optional<DeliveryFailure> KinesisFirehoseEventDispatcher::Judge(const HttpReply& reply) {
    if (reply.error.empty() && reply.status / 100 == 2) {
        Logger::DebugCh(kChannel, "Kinesis Response", reply.status);
        return {};
    }
    // Days without a network are nothing to warn of.
    if (reply.status == 0) {
        Logger::DebugCh(kChannel, "Failed to send event", reply.error);
        return DeliveryFailure{.reason = reply.error};
    }
    const std::string_view answer = reply.Text().substr(0, 300);
    Logger::WarnCh(kChannel, 31, "Failed to send event", reply.status, reply.error, answer);
    const bool isRefused =
        reply.status == 413 || answer.find("InvalidArgumentException") != answer.npos;
    if (!isRefused) pool_.Forget(reply);  // perhaps the credentials were at fault
    return DeliveryFailure{.reason = "status " + std::to_string(reply.status),
                           .isRefused = isRefused};
}

}  // namespace grindle
