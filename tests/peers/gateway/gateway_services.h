#pragma once

#include "net/backend/game/game_calls.h"
#include "net/backend/users/user_messages.h"
#include "peers/gateway/gateway_service.h"

namespace grindle {

// Logs devices in: a new one gets an account, a known one its own, a made-up one nothing.
class TestUserService : public IGatewayService {
  public:
    explicit TestUserService(Accounts& accounts) : accounts_(accounts) {}

    std::string Name() const override { return "userservice"; }
    GatewayAnswer Answer(const GatewayCall& call) override;

  private:
    Accounts& accounts_;
};

class TestGameService : public BatchedService {
  public:
    TestGameService() {
        On<SyncReq, SyncResp>(RpcType::SyncPlayer,
                              [](const SyncReq&, const TestAccount&) { return SyncResp(); });
    }
    std::string Name() const override { return "gameservice"; }
};

// A service that only shows that somebody is there.
class TestPing : public IGatewayService {
  public:
    std::string Name() const override { return "ping"; }
    GatewayAnswer Answer(const GatewayCall&) override { return {}; }
};

}  // namespace grindle
