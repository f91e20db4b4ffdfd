/*
 * Answers a batch in one message: one account check covers all of it, then each request runs
 * through its registered handler in turn. A refusal spoils only its own request, as AnswerOne
 * turns it into an error and the rest carry on. The switches in the call's Trouble strip or drop
 * answers after the handlers have run; only a refusal by switch comes before them.
 */
#include "peers/gateway/gateway_service.h"

#include "foundation/time/server_time.h"
#include "peers/refusal.h"

namespace grindle {
namespace {

// The same answer, but for the records in it.
Bytes WithoutRecords(const Bytes& body) {
    Bytes kept;
    ProtoInput input(body);
    size_t start = 0;
    while (input.ReadFieldHeader() != 0) {
        // Length-delimited fields go, which takes strings and bytes along with nested messages.
        // Numbers stay, together with their field headers.
        const bool isKept = input.CurrentWireType() != WireType::String;
        input.Skip();
        const size_t end = static_cast<size_t>(input.StartCheckPoint().position);
        if (isKept) kept.insert(kept.end(), body.begin() + start, body.begin() + end);
        start = end;
    }
    return kept;
}

}  // namespace

GatewayAnswer BatchedService::Answer(const GatewayCall& call) {
    if (!call.account) return {.status = GatewayStatus::GW_ACCESS_DENIED};
    const auto batch = FromBytes<BatchRequest>(call.payload);
    BatchResponse answer;
    answer.id = batch->id;
    answer.serverTime = DateTimeToUnixMs(ServerTime().GetCurrentTime());
    answer.batchHeader.emplace();
    for (const auto& request : batch->requests) {
        auto response = AnswerOne(*request, call);
        // Nothing marks the gap, so answers pair with requests by id, not by position.
        if (!response) continue;
        if (call.trouble.bare && response->body) response->body = WithoutRecords(*response->body);
        answer.responses.emplace_back(std::move(*response));
    }
    // The handler of that last call has already run; only its answer is lost.
    if (call.trouble.shortened && !answer.responses.empty()) answer.responses.pop_back();
    return {.payload = answer.ToBytes()};
}

std::optional<Response> BatchedService::AnswerOne(const Request& request,
                                                  const GatewayCall& call) const {
    Response response;
    response.id = request.id;
    response.rpcType = request.rpcType;
    try {
        if (!call.trouble.refuses.empty()) throw Refusal(429, call.trouble.refuses);
        const auto handler = handlers_.find(request.rpcType);
        if (handler == handlers_.end()) throw Refusal(404, "No such call.");
        response.body = handler->second(request.body.value_or(Bytes()), *call.account);
        if (!response.body) return std::nullopt;
    } catch (const Refusal& refusal) {
        response.error.Make().code = refusal.code;
        response.error->message = refusal.what();
    }
    return response;
}

}  // namespace grindle
