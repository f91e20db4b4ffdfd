#pragma once

#include <functional>

#include "foundation/logging/logger.h"
#include "net/backend/rpc/abstract_rpc_service.h"
#include "social/guilds/guild.h"
#include "social/guilds/guild_messages.h"

namespace grindle {

// Two services take the same calls: one for founding, joining and leaving, the other for what
// members see of each other.
class GameAllianceService : public AbstractRpcService {
  public:
    std::string ServiceName() const override { return "allianceservice"; }
};
class GuildService : public AbstractRpcService {
  public:
    std::string ServiceName() const override { return "guildservice"; }
};

// A call about a guild.
template <class Request, class Response, AllianceRpcType kRpcType>
class GuildCommand : public AbstractRpcCommand<Request, Response> {
  public:
    using OnError = std::function<void(int code, const std::string& message)>;

    int RpcTypeCode() const override { return static_cast<int>(kRpcType); }
    AfterError ReceivedError(const RpcError& error) override {
        if (CustomErrorHandler) CustomErrorHandler(error.code, error.message);
        return AbstractRpcCommand<Request, Response>::ReceivedError(error);
    }

    OnError CustomErrorHandler;

  protected:
    // An answer without a body changes nothing.
    void HandleResponse(Response* response) override {
        if (response) return Apply(*response);
        Logger::WarnCh("comms", "A guild's answer has no body:", Response::kType.name);
    }
    virtual void Apply(Response& response) = 0;
};

}  // namespace grindle
