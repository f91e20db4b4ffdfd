#include <cstdlib>
#include <new>

#include "net/backend/game/game_service.h"
#include "net/backend/support/gateway_fixture.h"
#include "net/backend/support/recorded_network.h"
#include "net/backend/users/user_service.h"

// The sanitizers bring a heap of their own.
#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)

static thread_local int heapCalls = 0;  // the connection's thread is another matter

void* operator new(size_t size) {
    ++heapCalls;
    if (void* block = std::malloc(size)) return block;
    throw std::bad_alloc();
}
void operator delete(void* block) noexcept {
    std::free(block);
}
void operator delete(void* block, size_t) noexcept {
    std::free(block);
}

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
    const int before = heapCalls;
    for (int i = 0; i < 100; ++i) {
        tasklets.BeginFrame(0, 0);
        tasklets.Step();
        rpc.Update(0.02);
    }
    EXPECT_EQ(heapCalls, before);
}

}  // namespace
}  // namespace grindle

#endif
