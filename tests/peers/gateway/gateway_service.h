#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "net/backend/gateway/gateway.h"
#include "net/backend/rpc/rpc.h"
#include "peers/accounts.h"
#include "peers/switches.h"

namespace grindle {

// What a client sends to one of the gateway's services.
struct GatewayCall {
    const ClientServerMessageHeader& header;
    std::span<const uint8_t> payload;
    const TestAccount* account;  // that has logged in with the ticket; null for a wrong one or none
    const Trouble& trouble;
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

// A service that takes batches, and only from players who have logged in. A new one is a class with
// its name and a line for each call:
//
//     On<SyncReq, SyncResp>(RpcType::SyncPlayer, [](auto& request, auto& player) {...});
//
// A Refusal is the answer to that one call. Without a response there is no answer.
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
    template <class Request, class Type>
    void On(Type type, std::function<void(const Request&, const TestAccount&)> take) {
        handlers_[static_cast<int>(type)] = [take](const Bytes& body, const TestAccount& player) {
            take(*FromBytes<Request>(body), player);
            return std::nullopt;
        };
    }

  private:
    using Handler = std::function<std::optional<Bytes>(const Bytes&, const TestAccount&)>;
    std::optional<Response> AnswerOne(const Request& request, const GatewayCall& call) const;

    std::map<int, Handler> handlers_;
};

}  // namespace grindle
