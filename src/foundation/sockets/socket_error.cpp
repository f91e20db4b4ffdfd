/*
 * Puts the system's text for an errno value behind the failed action.
 */
#include "foundation/sockets/socket_error.h"

#include <system_error>

namespace grindle {

SocketError::SocketError(const std::string& action, int systemError)
    : Error(action + ": " + std::generic_category().message(systemError)) {}

}  // namespace grindle
