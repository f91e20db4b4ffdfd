#include "net/backend/rpc/rpc_command.h"

#include "foundation/logging/logger.h"

namespace grindle {

AfterError IAuditCommand::ReceivedError(const RpcError& error) {
    Logger::WarnCh("comms", "A service refuses call", RpcTypeCode(), error.code, error.message);
    return AfterError::End;
}

}  // namespace grindle
