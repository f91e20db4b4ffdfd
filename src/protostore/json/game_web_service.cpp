/*
 * Sends a record as JSON over HTTP and writes the outcome into the same request object. The
 * constructor fixes the body as ASCII text, and SendRequest logs it, hands a copy to the HTTP
 * client and waits for the exchange. TakeAnswer then fills in a success, while TakeError records
 * the failure and prefers the service's own explanation to the network's.
 */
#include "protostore/json/game_web_service.h"

#include "foundation/http/private_address.h"
#include "foundation/logging/logger.h"
#include "foundation/platform/developer_run.h"
#include "foundation/text/number_text.h"
#include "foundation/text/unicode.h"
#include "protostore/json/service_error.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "comms";

// A service gets its JSON in plain ASCII. Other characters only stand inside texts.
std::string ToAscii(std::string_view json) {
    constexpr char kDigits[] = "0123456789abcdef";
    std::string ascii;
    ascii.reserve(json.size());
    for (const char16_t unit : ToUtf16(json)) {
        if (unit >= ' ' && unit <= '~') {
            ascii += static_cast<char>(unit);
            continue;
        }
        ascii += "\\u";
        // The shift binds tighter than the mask, so each round takes one hex digit, the highest
        // first: U+00E9 gives 0, 0, e, 9.
        for (const int shift : {12, 8, 4, 0}) ascii += kDigits[unit >> shift & 0xF];
    }
    return ascii;
}

// A text of up to so many letters, for the log. The end of a longer one makes room for the dots.
std::string Shorten(std::string_view text, size_t limit) {
    if (FirstUnits(text, limit).size() == text.size()) return std::string(text);
    // The limit has to be at least 3, or the unsigned subtraction wraps around.
    return std::string(FirstUnits(text, limit - 3)) + "...";
}

void LogSending(const GameWebService::Request& request) {
    constexpr size_t kLimit = 300;
    if (!request.body) {
        Logger::InfoCh(kChannel, "SendRequest", request.url);
        return;
    }
    // A body of 299 bytes is logged whole, one of 300 is cut to 297 and the dots. As it is ASCII
    // by now, the cut cannot split a character.
    const bool fits = request.body->size() < kLimit;
    Logger::InfoCh(kChannel, "SendRequest",
                   fits ? *request.body : request.body->substr(0, kLimit - 3) + "...", "to",
                   request.url);
}

void TakeAnswer(GameWebService::Request& request, const HttpReply& reply) {
    request.succeeded = true;
    if (request.expectsBinaryResponse) {
        Logger::InfoCh(kChannel,
                       "RECEIVED:", AddCommasToInt(static_cast<int64_t>(reply.body.size())),
                       "bytes.");
        request.responseBytes = reply.body;
        return;
    }
    request.responseString = reply.Text();
    Logger::InfoCh(kChannel,
                   "RECEIVED:", Shorten(request.responseString, IsDeveloperRun() ? 720 : 350));
}

// Why the service refused, when it says so.
Box<ServiceError> ReadRefusal(std::string_view body) {
    if (body.empty()) return {};
    try {
        auto refusal = TesselJson::Deserialize<ServiceError>(body);
        // JSON that parses may still explain nothing, so a refusal counts only with a code or a
        // message. Bodies that are no such JSON, for instance an HTML error page, end in the catch
        // and leave the network's error standing.
        const bool says = refusal && (refusal->code != 0 || !refusal->message.empty());
        return says ? std::move(refusal) : Box<ServiceError>();
    } catch (const JsonFormatError&) {
        return {};
    }
}

void TakeError(GameWebService::Request& request, const HttpReply& reply) {
    request.responseError =
        reply.error.empty() ? "HTTP status " + std::to_string(reply.status) : reply.error;
    Logger::WarnCh(kChannel, "RECEIVED ERROR:", request.responseError,
                   "responseCode:", reply.status, "responseBody:",
                   request.expectsBinaryResponse ? std::to_string(reply.body.size()) + " bytes"
                                                 : Shorten(reply.Text(), 720));
    if (const Box<ServiceError> refusal = ReadRefusal(reply.Text())) {
        // With status 400 and a service code of 1203, the caller sees 1203; with code 0 the 400
        // stays.
        if (refusal->code != 0) request.responseCode = refusal->code;
        request.responseError = refusal->message;
        request.errorIsFromService = true;
    }
}

}  // namespace

GameWebService::Request::Request(std::string address, const ProtoItem* record)
    : url(std::move(address)),
      body(record ? std::optional(ToAscii(TesselJson::Serialize(record))) : std::nullopt) {}

// The pointer is taken by value, so the coroutine keeps the request alive while it waits, even if
// the caller lets go of it.
Routine GameWebService::SendRequest(std::shared_ptr<Request> request) {
    if (request->isSecret && !IsPrivateAddress(request->url)) {
        // Nothing has been sent at this point: succeeded stays false and responseCode stays 0, as
        // for an exchange without an answer.
        request->responseError = "Secrets are only sent over HTTPS.";
        Logger::WarnCh(kChannel, "Not sent to", request->url, "-", request->responseError);
        co_return;
    }
    LogSending(*request);
    HttpRequest sent{.url = request->url,
                     .maxReplySize = request->maxResponseSize,
                     .secondsGiven = request->secondsGiven,
                     .keepsEncoding = request->expectsBinaryResponse};
    if (request->body) {
        sent.body.emplace(request->body->begin(), request->body->end());
        sent.headers = {"Content-Type: application/json"};
    }
    const auto exchange = http_.Send(std::move(sent));
    co_await exchange;

    const HttpReply& reply = exchange->Reply();
    // Stored before the branch, because TakeError may replace it with the service's code.
    request->responseCode = reply.status;
    if (reply.error.empty() && reply.status == OK_RESPONSE_CODE) {
        TakeAnswer(*request, reply);
    } else {
        TakeError(*request, reply);
    }
}

}  // namespace grindle
