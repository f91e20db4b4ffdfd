#include "peers/gateway/gateway_service.h"

#include "foundation/time/server_time.h"
#include "peers/refusal.h"

namespace grindle {

GatewayAnswer BatchedService::Answer(const GatewayCall& call) {
    if (!call.account) return {.status = GatewayStatus::GW_ACCESS_DENIED};
    const auto batch = FromBytes<BatchRequest>(call.payload);
    BatchResponse answer;
    answer.id = batch->id;
    answer.serverTime = DateTimeToUnixMs(ServerTime().GetCurrentTime());
    answer.batchHeader.emplace();
    for (const auto& request : batch->requests) {
        answer.responses.push_back(AnswerOne(*request, *call.account));
    }
    return {.payload = answer.ToBytes()};
}

Response BatchedService::AnswerOne(const Request& request, const TestAccount& player) const {
    Response response;
    response.id = request.id;
    response.rpcType = request.rpcType;
    try {
        const auto handler = handlers_.find(request.rpcType);
        if (handler == handlers_.end()) throw Refusal(404, "No such call.");
        response.body = handler->second(request.body.value_or(Bytes()), player);
    } catch (const Refusal& refusal) {
        response.error.Make().code = refusal.code;
        response.error->message = refusal.what();
    }
    return response;
}

}  // namespace grindle
