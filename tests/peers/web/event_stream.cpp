#include "peers/web/event_stream.h"

#include <rapidjson/document.h>

#include <algorithm>
#include <cctype>
#include <sstream>

#include "foundation/http/request_signature.h"
#include "foundation/platform/clock.h"
#include "foundation/text/base64.h"
#include "foundation/time/time_form.h"
#include "peers/refusal.h"

namespace grindle {
namespace {

constexpr const char* kKeyId = "visitor";
constexpr const char* kSecret = "secret-of-the-stream";

std::string HeaderIn(const std::string& request, const std::string& name) {
    std::string small = request;  // HTTP does not care
    std::ranges::transform(small, small.begin(), [](unsigned char c) { return std::tolower(c); });
    const size_t header = small.find("\r\n" + name + ": ");
    if (header == request.npos) throw Refusal(400, name + " is missing.");
    const size_t value = header + name.size() + 4;
    return request.substr(value, request.find("\r\n", value) - value);
}

std::string TextIn(const rapidjson::Value& object, const char* name) {
    if (!object.IsObject() || !object.HasMember(name) || !object[name].IsString()) {
        throw Refusal(400, std::string(name) + " is missing.");
    }
    return object[name].GetString();
}

}  // namespace

std::vector<std::string> EventStream::Names() const {
    std::vector<std::string> names;
    for (const std::string& event : events) {
        rapidjson::Document document;
        document.Parse(event.c_str());
        names.push_back(TextIn(document, "event_type"));
    }
    return names;
}

std::optional<std::string> EventStream::AnswerRequest(const std::string& path,
                                                      const std::string& body,
                                                      const std::string& request) {
    if (path == "/identity") return GiveIdentity(body);
    if (path == "/stream") {
        CheckSender(path, body, request);
        Take(body);
        return R"({"RecordId":"1"})";
    }
    if (path != "/events") return {};
    std::string all;
    for (const std::string& event : events) all += event + "\n";
    return all;
}

std::string EventStream::GiveIdentity(const std::string& body) const {
    if (body.find("IdentityPoolId") != body.npos) return R"({"IdentityId":"us-east-1:visitor"})";
    const auto hour =
        std::chrono::floor<std::chrono::seconds>(SystemClock().UtcNow()) + std::chrono::hours(1);
    return std::string(R"({"Credentials":{"AccessKeyId":")") + kKeyId + R"(","SecretKey":")" +
           kSecret + R"(","SessionToken":"of-the-visitor","Expiration":)" +
           std::to_string(hour.time_since_epoch().count()) + "}}";
}

void EventStream::CheckSender(const std::string& path, const std::string& body,
                              const std::string& request) const {
    const std::string authorization = HeaderIn(request, "authorization");
    SignedHeaders headers;
    for (const char* name :
         {"content-type", "host", "x-amz-date", "x-amz-security-token", "x-amz-target"}) {
        headers[name] = HeaderIn(request, name);
    }
    const CloudKey key{kKeyId, kSecret, "us-east-1", "firehose"};
    if (authorization != Authorize(key, path, headers, body)) throw Refusal(403, "Who is that?");
    const UtcTime now = SystemClock().UtcNow();
    const std::string& date = headers["x-amz-date"];
    const auto at = [&](std::chrono::minutes late) {
        return UtcText("%Y%m%dT%H%M%SZ", now + late);
    };
    constexpr std::chrono::minutes kMost{5};
    if (date < at(-kMost) || date > at(kMost)) throw Refusal(403, "Signature expired.");
}

void EventStream::Take(const std::string& body) {
    rapidjson::Document document;
    document.Parse(body.c_str());
    TextIn(document, "DeliveryStreamName");
    if (!document.HasMember("Record")) throw Refusal(400, "There is no record.");
    const auto data = FromBase64(TextIn(document["Record"], "Data"));
    if (!data) throw Refusal(400, "The record is no Base64.");
    std::istringstream lines(std::string(data->begin(), data->end()));
    for (std::string line; std::getline(lines, line);) events.push_back(line);
}

}  // namespace grindle
