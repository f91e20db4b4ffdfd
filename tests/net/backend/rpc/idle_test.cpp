/*
 * Counts heap calls while a connected client with two services runs a hundred frames with nothing
 * to send, and expects none.
 */
#include "net/backend/game/game_service.h"
#include "net/backend/support/gateway_fixture.h"
#include "net/backend/support/recorded_network.h"
#include "net/backend/users/user_service.h"
#include "support/heap_calls.h"

namespace grindle {
namespace {

TEST_F(GatewayTest, AnIdleConnectionAllocatesNothing) {
    RecordedHandler handler;
    UserService users;
    GameService game;
    RpcServices rpc(network, handler, {});
    rpc.Register(users);
    rpc.Register(game);
    rpc.Connect();
    EXPECT_TRUE(Until([&] { return network.State() == NetworkState::Connected; }));
    Frame();
    const int before = HeapCalls();
    // Two seconds for the services in all, while the clock stands still, so no ping falls due.
    for (int i = 0; i < 100; ++i) {
        tasklets.BeginFrame(0, 0);
        tasklets.Step();
        rpc.Update(0.02);
    }
    EXPECT_EQ(HeapCalls(), before);
}

}  // namespace
}  // namespace grindle
