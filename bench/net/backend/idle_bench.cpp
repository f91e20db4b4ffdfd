#include <benchmark/benchmark.h>

#include "foundation/logging/logger.h"
#include "foundation/routines/tasklets.h"
#include "net/backend/game/game_service.h"
#include "net/backend/gateway/qz_network.h"
#include "net/backend/support/recorded_network.h"
#include "net/backend/users/user_service.h"
#include "peers/test_services.h"

namespace grindle {
namespace {

// What a frame of the game pays for services that it is connected to and does not ask.
void IdleServices(benchmark::State& state) {
    Logger::Init({});  // not even to the console
    TestServices services;
    Tasklets tasklets;
    QZNetwork network({.host = "127.0.0.1", .port = services.gateway.Port(), .useSsl = false},
                      tasklets);
    RecordedHandler handler;
    UserService users;
    GameService game;
    RpcServices rpc(network, handler, {});
    rpc.Register(users);
    rpc.Register(game);
    rpc.Connect();
    const auto frame = [&] {
        tasklets.BeginFrame(0, 0);
        tasklets.Step();
        rpc.Update(1 / 60.0);
    };
    while (network.State() != NetworkState::Connected) {
        services.Work();
        frame();
    }
    for (auto _ : state) frame();
}
BENCHMARK(IdleServices)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace grindle
