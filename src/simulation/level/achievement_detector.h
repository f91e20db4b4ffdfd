#pragma once

#include <string>
#include <vector>

#include "config/gameplay/enums.h"
#include "foundation/math/fixed_number.h"

namespace grindle {

class WorldPlayer;
struct InGameAchievementsTemplate;

// Finds out what a kill was besides a kill. Heroes count by their entity, so every life counts
// anew; players by themselves.
class AchievementDetector {
  public:
    struct Kill {
        FixedNumber time;
        int killerUid;
        const WorldPlayer* killer;
        int victimUid;
        const WorldPlayer* victim;
        bool defended;  // in a zone that the killer's team owned
    };
    struct Achievement {
        std::string Message;
        std::string SoundTrigger;
        std::string VoEvent;
        std::string VoScenoObject;
    };

    explicit AchievementDetector(const InGameAchievementsTemplate& rules) : rules_(rules) {}

    void EntityKilled(const Kill& kill) { kills_.push_back(kill); }
    // The user hears of these achievements of the last kill: several kills at once, many without
    // dying, revenge, a defended zone.
    std::vector<Achievement> CalculateAchievements(const WorldPlayer& user) const;
    static bool ShouldCalculate(const WorldPlayer& player, const WorldPlayer& user,
                                InGameAchievementsAnnounceLevel level);

  private:
    int CountMultipleKill() const;
    int CountKillStreak() const;
    int CountRevenge() const;

    const InGameAchievementsTemplate& rules_;
    std::vector<Kill> kills_;  // oldest first
};

}  // namespace grindle
