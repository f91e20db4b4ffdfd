#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/http/http_client.h"
#include "net/backend/game/leaderboards.h"

namespace grindle {

class Container;
class PlayerProfile;
struct LeaderboardGroup;
struct LevelTemplate;

// Someone on a leaderboard. What he calls himself was written by others.
struct LeaderboardData {
    std::string Id;  // his account, or his guild
    int Score = 0;
    std::optional<LeaderboardUserData> User;  // none when it cannot be read
};

// The client of the leaderboard service, which keeps a score of each player, or of each guild, in
// leaderboards with names.
class LeaderboardApi {
  public:
    void Inject(Container& scope);

    bool IsAvailable() const { return !url_.empty(); }

    // Sends a score; null without a service, or for the guild of a player who has none.
    std::shared_ptr<const HttpExchange> Submit(PlayerProfile& profile,
                                               const LeaderboardGroup& leaderboard, int score,
                                               const LevelTemplate* level = nullptr) const;

    // What a load has brought, once its routine has ended.
    struct Scores {
        bool Failed = true;
        std::vector<LeaderboardData> Best;  // up to 100, the best first
    };
    Routine LoadLeaderboard(std::string key, std::shared_ptr<Scores> scores) const;
    struct Position {
        bool Failed = true;
        int Place = 0;  // 0 for who has no score
    };
    Routine LoadPlayerPosition(std::string key, std::string id,
                               std::shared_ptr<Position> position) const;

    // The number of a season, or 0 for none. Clients compare these, so all must count alike.
    static int SeasonHash(std::string_view seasonId);
    static std::string GetGroupKeyEscaped(std::string_view key);

  private:
    std::string AddressOf(std::string_view key) const;

    HttpClient* http_ = nullptr;
    std::string url_;
};

}  // namespace grindle
