#include "net/backend/rpc/rpc_command.h"

#include "net/backend/rpc/rpc_services.h"

namespace grindle {

bool IRpcCommand::ReceivedError(const RpcError& error) {
    if (Service && Service->Parent) Service->Parent->Handler().ReceivedUnhandledError(error);
    return false;
}

}  // namespace grindle
