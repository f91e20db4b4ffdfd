#pragma once

#include "meta/profile/player_component.h"

namespace grindle {

struct LevelTemplate;

// The levels that the player has played. Each counts once, however often he comes back.
class PlayerPlayedLevels : public AbstractPlayerTOComponent<&PlayerProfileTO::playedLevels> {
  public:
    int GetPlayedCount(const LevelTemplate* level) const;
    // The level to play first: a map that he has never played begins with its lesson.
    const LevelTemplate& FirstToPlay(const LevelTemplate& level) const;
    bool HavePlayed(const LevelTemplate* level) const { return GetPlayedCount(level) > 0; }
    // Notes that a level was played; returns whether it was the first time.
    bool MarkAsPlayed(const LevelTemplate& level);
    int GetNumberOfLevelsPlayed() const;
};

}  // namespace grindle
