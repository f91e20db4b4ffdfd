#pragma once

#include <string>
#include <vector>

#include "peers/web/web_service.h"

namespace grindle {

// The identity pool and the stream that takes what the game tells about its players. It keeps all
// that came: "/events" shows it, a line each.
class EventStream : public IWebService {
  public:
    std::vector<std::string> events;  // as JSON
    std::vector<std::string> Names() const;

    std::optional<std::string> AnswerRequest(const std::string& path, const std::string& body,
                                             const std::string& request) override;

  private:
    std::string GiveIdentity(const std::string& body) const;
    // Refuses a sender who is not the one that it has given an identity, or whose clock is wrong.
    void CheckSender(const std::string& path, const std::string& body,
                     const std::string& request) const;
    void Take(const std::string& body);
};

}  // namespace grindle
