#pragma once

#include <optional>
#include <string>

namespace grindle {

// One of the services that speak HTTP.
class IWebService {
  public:
    virtual ~IWebService() = default;
    // The answer as JSON; nothing when the path is none of its own. A Refusal goes back as such.
    virtual std::optional<std::string> Answer(const std::string& /*path*/,
                                              const std::string& /*body*/) {
        return {};
    }
    // The same, for a service that reads headers, too.
    virtual std::optional<std::string> AnswerRequest(const std::string& path,
                                                     const std::string& body,
                                                     const std::string& /*request*/) {
        return Answer(path, body);
    }
};

}  // namespace grindle
