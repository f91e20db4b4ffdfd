#pragma once

#include <functional>
#include <map>
#include <string>

#include "net/backend/gateway/gateway.h"
#include "net/backend/rpc/rpc.h"
#include "peers/accounts.h"

namespace grindle {

// What a client sends to one of the gateway's services.
struct GatewayCall {
    const ClientServerMessageHeader& header;
    std::span<const uint8_t> payload;
    const TestAccount* account;  // that has logged in with the ticket; null for a wrong one or none
};

struct GatewayAnswer {
    Bytes payload;
    GatewayStatus status = GatewayStatus::GW_OK;
    const TestAccount* account = nullptr;  // that the client has logged in to just now
};

class IGatewayService {
  public:
    virtual ~IGatewayService() = default;
    virtual std::string Name() const = 0;
    virtual GatewayAnswer Answer(const GatewayCall& call) = 0;
};

// One that takes batches, and only from players who have logged in. A new service is a class with
// its name and a line for each call:
//
//     On<SyncReq, SyncResp>(RpcType::SyncPlayer, [](auto& request, auto& player) {...});
//
// A Refusal is the answer to that one call.
class BatchedService : public IGatewayService {
  public:
    GatewayAnswer Answer(const GatewayCall& call) override;

  protected:
    template <class Request, class Response, class Type>
    void On(Type type, std::function<Response(const Request&, const TestAccount&)> answer) {
        handlers_[static_cast<int>(type)] = [answer](const Bytes& body, const TestAccount& player) {
            return answer(*FromBytes<Request>(body), player).ToBytes();
        };
    }

  private:
    Response AnswerOne(const Request& request, const TestAccount& player) const;

    std::map<int, std::function<Bytes(const Bytes&, const TestAccount&)>> handlers_;
};

}  // namespace grindle
