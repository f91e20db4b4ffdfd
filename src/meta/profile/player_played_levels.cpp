#include "meta/profile/player_played_levels.h"

#include "config/gameplay/levels.h"
#include "meta/profile/player_profile.h"

namespace grindle {

int PlayerPlayedLevels::GetPlayedCount(const LevelTemplate* level) const {
    for (const auto& played : Read().playedLevels) {
        if (level && played->level_id == level->id) return played->count;
    }
    return 0;
}

const LevelTemplate& PlayerPlayedLevels::FirstToPlay(const LevelTemplate& level) const {
    const LevelTemplate* lesson = level.tutorialLevel();
    return lesson && !HavePlayed(lesson) ? *lesson : level;
}

bool PlayerPlayedLevels::MarkAsPlayed(const LevelTemplate& level) {
    if (HavePlayed(&level)) return false;
    PlayerPlayedLevelTO played;
    played.level_id = level.id;
    played.count = 1;
    Data().playedLevels.emplace_back(std::move(played));
    return true;
}

int PlayerPlayedLevels::GetNumberOfLevelsPlayed() const {
    int sum = 0;
    for (const auto& played : Read().playedLevels) sum += played->count;
    return sum;
}

}  // namespace grindle
