#pragma once

#include <string>
#include <vector>

#include "foundation/routines/tasklets.h"
#include "meta/profile/player_component.h"

namespace grindle {

class DeviceSettings;
class LeaderboardApi;
struct LeaderboardGroup;
struct LevelTemplate;

// Tells the leaderboards what a match has brought.
class LeaderboardSubmissions : public IPlayerComponent {
  public:
    void Inject(Container& scope) override;
    void MatchFinished(const MatchReport& match, RewardingGroup& rewards) override;

  private:
    struct Entry {
        const LeaderboardGroup* Leaderboard;
        int Score;
    };
    int GetScore(const LeaderboardGroup& leaderboard, const MatchReport& match) const;
    Routine Submit(std::vector<Entry> entries, const LevelTemplate* level);

    const LeaderboardApi* api_ = nullptr;
    const DeviceSettings* device_ = nullptr;
    ITaskletRunner* tasklets_ = nullptr;
};

}  // namespace grindle
