#include "net/match/services/service_call.h"

#include "foundation/text/base64.h"
#include "net/match/services/services.h"

namespace grindle {
namespace {

HttpRequest MakeRequest(std::string url, const ProtoItem* body) {
    HttpRequest request{.url = std::move(url)};
    if (body) {
        const std::string json = TesselJson::Serialize(body);
        request.body.emplace(json.begin(), json.end());
        request.headers = {"Content-Type: application/json"};
    }
    return request;
}

// Why the service refused, when it says so.
Box<ServiceError> ReadError(const HttpReply& reply) {
    try {
        auto error = TesselJson::Deserialize<ServiceError>(reply.Text());
        return error && error->code != 0 ? std::move(error) : Box<ServiceError>();
    } catch (const JsonFormatError&) {
        return {};
    }
}

}  // namespace

ServiceCall::ServiceCall(HttpClient& http, std::string url, const ProtoItem* body)
    : exchange_(http.Send(MakeRequest(std::move(url), body))) {}

int64_t ServiceCall::Code() const {
    const HttpReply& reply = exchange_->Reply();
    if (!reply.error.empty()) return 0;
    if (reply.status == 200) return 200;
    const Box<ServiceError> error = ReadError(reply);
    return error ? error->code : reply.status;
}

std::string ServiceCall::ErrorText() const {
    const HttpReply& reply = exchange_->Reply();
    if (!reply.error.empty()) return reply.error;
    const Box<ServiceError> error = ReadError(reply);
    return error ? error->message : "HTTP status " + std::to_string(reply.status);
}

std::string ToBase64(const ProtoItem& record) {
    return ToBase64(record.ToBytes());
}

std::shared_ptr<const WorldSetupTO> SetupFromBase64(std::string_view text, TesselRoot& root) {
    const auto bytes = FromBase64(text);
    if (!bytes || bytes->empty()) throw Error("SetupTO is null from server.");
    return std::make_shared<WorldSetupTO>(*FromBytes<WorldSetupTO>(*bytes, &root));
}

}  // namespace grindle
