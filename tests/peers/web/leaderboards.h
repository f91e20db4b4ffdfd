#pragma once

#include <map>
#include <string>

#include "peers/web/web_service.h"

namespace grindle {

// The leaderboard service: one score of each entrant in leaderboards with names, which begin to
// exist when they are named.
class Leaderboards : public IWebService {
  public:
    struct Entry {
        int score = 0;
        std::string userData;  // as JSON
    };
    // Scores by leaderboard and entrant.
    std::map<std::string, std::map<std::string, Entry>> all;

    std::optional<std::string> AnswerRequest(const std::string& path, const std::string& body,
                                             const std::string& request) override;

  private:
    std::string TellBest(const std::string& key, size_t count) const;
    std::string TellPosition(const std::string& key, const std::string& id) const;
};

}  // namespace grindle
