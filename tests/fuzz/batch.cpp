#include "foundation/logging/logger.h"
#include "net/backend/game/game_service.h"
#include "net/backend/support/recorded_network.h"
#include "net/backend/users/user_service.h"

using namespace grindle;

// Whatever a service may answer: to a call in a batch with another, and to a login.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    Logger::Init({});
    RecordedNetwork network;
    RecordedHandler handler;
    GameService game;
    UserService users;
    RpcServices services(network, handler, {});
    services.Register(game);
    services.Register(users);
    const Bytes answer(data, data + size);

    const auto sync = std::make_shared<SyncCommand>();
    game.Queue(std::make_shared<SyncCommand>());
    game.Execute(sync);
    network.Answer(answer);
    if (!sync->Finished()) std::abort();

    const auto login = std::make_shared<LoginUserServiceCommand>("");
    users.Execute(login);
    try {
        network.Answer(answer);
    } catch (const Error&) {  // which the gateway's client logs
    }
    if (!login->Finished()) std::abort();
    return 0;
}
