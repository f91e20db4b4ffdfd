#pragma once

#include "net/backend/game/game_calls.h"
#include "net/backend/rpc/abstract_rpc_service.h"

namespace grindle {

// The game's own service. The login asks it over HTTP, so few things come this way.
class GameService : public AbstractRpcService {
  public:
    std::string ServiceName() const override { return "gameservice"; }
};

// Tells the service that the player is there.
class SyncCommand : public AbstractRpcCommand<SyncReq, SyncResp> {
  public:
    int RpcTypeCode() const override { return static_cast<int>(RpcType::SyncPlayer); }
    void HandleMocked() override { Answer({}); }

  protected:
    void PopulateRequest(SyncReq&) override {}
    void HandleResponse(SyncResp*) override {}
};

}  // namespace grindle
