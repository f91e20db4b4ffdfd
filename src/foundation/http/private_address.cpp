/*
 * Judges an address by its text: HTTPS passes at once, plain HTTP only when its host is this
 * device.
 */
#include "foundation/http/private_address.h"

#include <string>

#include "foundation/sockets/socket_address.h"

namespace grindle {

bool IsPrivateAddress(std::string_view url) {
    constexpr std::string_view kPlain = "http://";
    if (url.starts_with("https://")) return true;
    if (!url.starts_with(kPlain)) return false;
    url.remove_prefix(kPlain.size());
    const std::string_view server = url.substr(0, url.find_first_of("/?#"));
    const bool isBracketed = server.starts_with('[');
    const std::string_view host =
        isBracketed ? server.substr(1, server.find(']') - 1) : server.substr(0, server.find(':'));
    return server.find('@') == server.npos && IsThisDevice(std::string(host));
}

}  // namespace grindle
