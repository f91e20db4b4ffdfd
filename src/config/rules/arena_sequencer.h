#pragma once

#include <chrono>
#include <cstdint>
#include <span>
#include <vector>

#include "config/root/game_config.h"

namespace grindle {

// Which level an arena plays at a time. The order depends on the configuration alone, so that all
// devices agree; the arenas move on in turn, and avoid what the others play.
class ArenaSequencer {
  public:
    static constexpr int LEVELS_PER_ARENA = 64;

    explicit ArenaSequencer(const GameConfig& config);

    // The level that an arena plays at a time; null only for an arena without levels.
    const LevelTemplate* GetLevel(const ArenaTemplate& arena, int64_t timeMsecs) const;
    // All levels that an arena plays in turn until it begins anew; empty for one with a parent.
    std::span<const LevelTemplate* const> GetRound(const ArenaTemplate& arena) const;
    // The time until any arena moves on to its next level.
    std::chrono::milliseconds GetTimeToNextArenaChange(int64_t nowMsecs) const;
    // The time until this arena moves on.
    std::chrono::milliseconds GetTimeLeftToNextLeft(const ArenaTemplate& arena,
                                                    int64_t nowMsecs) const;

  private:
    using Levels = std::vector<const LevelTemplate*>;

    Levels GetOthersLevels(size_t slot) const;
    int IndexOf(const ArenaTemplate& arena) const;  // -1 for one with a parent
    float GetCyclesProgress(int64_t timeMsecs) const;

    int64_t startMsecs_ = 0;
    int64_t cycleMsecs_ = 0;
    std::vector<const ArenaTemplate*> parentArenas_;
    std::vector<Levels> levelsByArenaIndex_;
};

}  // namespace grindle
