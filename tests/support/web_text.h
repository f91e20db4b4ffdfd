#pragma once

#include <string>

#include "foundation/time/time_form.h"

namespace grindle {

// As much of HTTP as a server in a test needs.

inline bool IsCompleteRequest(const std::string& request) {
    const size_t end = request.find("\r\n\r\n");
    const size_t length = request.find("Content-Length: ");
    if (end == request.npos) return false;
    return length == request.npos || request.size() - end - 4 >= std::stoul(&request[length + 16]);
}

inline std::string PathOf(const std::string& request) {
    const size_t start = request.find('/');
    return request.substr(start, request.find(' ', start) - start);
}

// The status may be followed by headers.
inline std::string WebReply(const std::string& status, const std::string& body) {
    return "HTTP/1.1 " + status +
           UtcText("\r\nDate: %a, %d %b %Y %H:%M:%S GMT", SystemClock().UtcNow()) +
           "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
           body;
}

}  // namespace grindle
