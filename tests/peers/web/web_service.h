#pragma once

#include <optional>
#include <string>

namespace grindle {

// One of the services that speak HTTP.
class IWebService {
  public:
    virtual ~IWebService() = default;
    // Nothing when the path is none of its own. A Refusal goes back as such.
    virtual std::optional<std::string> Answer(const std::string& path, const std::string& body) = 0;
};

}  // namespace grindle
