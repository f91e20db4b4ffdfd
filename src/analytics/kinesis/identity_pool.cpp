#include "analytics/kinesis/identity_pool.h"

#include <algorithm>

#include "analytics/analytic_text.h"
#include "engine/content/json_fields.h"
#include "engine/services/settings_store.h"
#include "foundation/time/server_time.h"

namespace grindle {
namespace {

constexpr const char* kIdentity = "CognitoIdentity";

std::string TextIn(const Json& object, const char* name) {
    const Json& field = Field(object, name);
    if (!field.IsString()) throw Error(std::string(name) + " is no text");
    return field.GetString();
}

}  // namespace

void IdentityPool::Forget(const HttpReply& refusal) {
    credentials_.reset();
    if (refusal.date) clockIsLate_ = *refusal.date - time_.GetCurrentTime();
}

DateTime IdentityPool::Now() const {
    return time_.GetCurrentTime() + clockIsLate_;
}

HttpRequest IdentityPool::Ask(const char* what, const char* name, const std::string& value) const {
    const std::string body = ToJson({{name, value}});
    return {.url = url_,
            .body = std::vector<uint8_t>(body.begin(), body.end()),
            .headers = {"Content-Type: application/x-amz-json-1.1",
                        std::string("X-Amz-Target: AWSCognitoIdentityService.") + what},
            .maxReplySize = 1 << 16};
}

Routine IdentityPool::Renew() {
    constexpr std::chrono::minutes kEarly{5};
    problem_.clear();
    if (credentials_ && Now() + kEarly < credentials_->Expiration) co_return;
    credentials_.reset();
    if (store_.GetString(kIdentity).empty()) {
        const auto exchange = http_.Send(Ask("GetId", "IdentityPoolId", id_));
        co_await exchange;
        TakeIdentity(exchange->Reply());
        if (!problem_.empty()) co_return;
    }
    const auto exchange =
        http_.Send(Ask("GetCredentialsForIdentity", "IdentityId", store_.GetString(kIdentity)));
    co_await exchange;
    TakeCredentials(exchange->Reply());
}

void IdentityPool::Fail(const std::string& what, const HttpReply& reply) {
    const std::string reason =
        reply.error.empty() ? "status " + std::to_string(reply.status) : reply.error;
    problem_ = "No " + what + " from the identity pool: " + reason;
}

void IdentityPool::TakeIdentity(const HttpReply& reply) {
    if (!reply.error.empty() || reply.status != 200) return Fail("identity", reply);
    try {
        store_.SetString(kIdentity, TextIn(ParseJson(reply.Text()), "IdentityId"));
    } catch (const Error& error) {
        problem_ = std::string("The identity pool answers nonsense: ") + error.what();
    }
}

void IdentityPool::TakeCredentials(const HttpReply& reply) {
    if (!reply.error.empty() || reply.status != 200) {
        // An identity that the pool no longer knows is dropped, so the next time it gives another.
        const bool isGone =
            reply.Text().find("ResourceNotFoundException") != std::string_view::npos;
        if (isGone) store_.DeleteKey(kIdentity);
        return Fail("credentials", reply);
    }
    try {
        const rapidjson::Document answer = ParseJson(reply.Text());
        const Json& given = Field(answer, "Credentials");
        const Json& end = Field(given, "Expiration");
        if (!end.IsNumber()) throw Error("Expiration is no number");
        constexpr double kMostSeconds = 1e11;
        credentials_ = Credentials{.AccessKeyId = TextIn(given, "AccessKeyId"),
                                   .SecretKey = TextIn(given, "SecretKey"),
                                   .SessionToken = TextIn(given, "SessionToken"),
                                   .Expiration = UnixMsToDateTime(static_cast<int64_t>(
                                       std::clamp(end.GetDouble(), 0.0, kMostSeconds) * 1000))};
    } catch (const Error& error) {
        problem_ = std::string("The identity pool answers nonsense: ") + error.what();
    }
}

}  // namespace grindle
