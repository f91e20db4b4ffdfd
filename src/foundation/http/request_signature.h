#pragma once

#include <map>
#include <string>
#include <string_view>

namespace grindle {

// A key that the cloud gives out so that somebody may use one of its services for a while.
struct CloudKey {
    std::string id;
    std::string secret;  // never leaves this device
    std::string region;
    std::string service;
};

// Headers by their names in small letters.
using SignedHeaders = std::map<std::string, std::string>;

// The header "Authorization" of a POST: it shows a cloud service who has sent this, and that nobody
// has changed the headers or the body. One header is "x-amz-date", such as "20150830T123600Z".
std::string Authorize(const CloudKey& key, std::string_view path, const SignedHeaders& headers,
                      std::string_view body);

}  // namespace grindle
