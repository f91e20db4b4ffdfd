/*
 * Draws a fixed round of levels for each arena without a parent, then answers from the clock which
 * slot of the round is on. The constructor fills the rounds arena by arena, since each draw looks
 * at those before it. Afterwards nothing changes, and the queries only turn a time into cycles
 * since the start. One arena moves on per cycle, in the order of the configuration.
 */
#include "config/rules/arena_sequencer.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "config/meta/arenas.h"
#include "config/root/settings.h"
#include "foundation/core/error_codes.h"
#include "foundation/logging/logger.h"
#include "foundation/random/qz_random.h"

namespace grindle {

ArenaSequencer::ArenaSequencer(const GameConfig& config) {
    constexpr int64_t kShortestCycle = 500;
    int64_t cycle = 0;
    if (config.metaConfig) {
        startMsecs_ = config.metaConfig->arenaRotationsStartTimeMsecs;
        cycle = config.metaConfig->arenaRotationsCycleDurationMsecs;
    }
    // The lower limit also keeps the later divisions by the cycle from dividing by zero.
    cycleMsecs_ = std::max(cycle < 0 ? -cycle : cycle, kShortestCycle);
    for (const auto& arena : config.arenas) {
        if (!arena->parentProgress()) parentArenas_.push_back(arena.Get());
    }

    // Each slot draws one random number, whatever the levels: later arenas depend on it.
    QZRandom random;
    for (const ArenaTemplate* arena : parentArenas_) {
        const Levels& own = arena->levels();
        // The new round must be in the list before the first draw, because GetOthersLevels takes
        // the last entry for the arena in progress.
        Levels& drawn = levelsByArenaIndex_.emplace_back();
        for (size_t slot = 0; slot < LEVELS_PER_ARENA; ++slot) {
            // An arena with a single level has no choice, so it avoids nothing and repeats that
            // level.
            const Levels taken = own.size() >= 2 ? GetOthersLevels(slot) : Levels();
            Levels free;
            std::ranges::copy_if(own, std::back_inserter(free), [&](const auto* level) {
                return std::ranges::find(taken, level) == taken.end();
            });
            if (free.empty()) {
                Logger::Error(ErrorCodes::Config,
                              "Not enough levels for arena " + arena->id +
                                  " to be able to rotate without any overlaps.");
            }
            // With no free level the draw falls back to the taken ones, so the slot is still
            // filled. Only an arena without levels gets null.
            const Levels& choice = free.empty() ? taken : free;
            const int place = random.Range(0, std::max(static_cast<int>(choice.size()), 1));
            drawn.push_back(choice.empty() ? nullptr : choice[place]);
        }
    }
}

// The levels to avoid: what the newest arena played before, and what others play at the same time.
ArenaSequencer::Levels ArenaSequencer::GetOthersLevels(size_t slot) const {
    Levels levels;
    if (slot > 0) levels.push_back(levelsByArenaIndex_.back()[slot - 1]);
    // Starts just below the newest arena: with three rounds in the list it visits 1, then 0. Those
    // rounds are complete, so the slot exists in each.
    for (size_t other = levelsByArenaIndex_.size() - 1; other-- > 0;) {
        levels.push_back(levelsByArenaIndex_[other][slot]);
    }
    return levels;
}

int ArenaSequencer::IndexOf(const ArenaTemplate& arena) const {
    // Compares addresses, so the arena must be the very object from the configuration given to the
    // constructor; a copy counts as not found.
    const auto found = std::ranges::find(parentArenas_, &arena);
    return found == parentArenas_.end() ? -1 : static_cast<int>(found - parentArenas_.begin());
}

float ArenaSequencer::GetCyclesProgress(int64_t timeMsecs) const {
    return static_cast<float>(std::abs(static_cast<double>(timeMsecs - startMsecs_)) /
                              static_cast<double>(cycleMsecs_));
}

const LevelTemplate* ArenaSequencer::GetLevel(const ArenaTemplate& arena, int64_t timeMsecs) const {
    const int index = IndexOf(arena);
    if (index < 0) return arena.levels().empty() ? nullptr : arena.levels().front();
    const auto cycles = static_cast<int64_t>(std::floor(GetCyclesProgress(timeMsecs)));
    // With three arenas, the one at index 1 moves at cycles 4, 7 and 10. Before its first turn the
    // division rounds towards zero, as in (0 - 2) / 3 = 0, so the slot is never negative.
    const int64_t moves = (cycles - index) / static_cast<int64_t>(parentArenas_.size());
    return levelsByArenaIndex_[index][moves % LEVELS_PER_ARENA];
}

std::span<const LevelTemplate* const> ArenaSequencer::GetRound(const ArenaTemplate& arena) const {
    const int index = IndexOf(arena);
    if (index < 0) return {};
    return levelsByArenaIndex_[index];
}

std::chrono::milliseconds ArenaSequencer::GetTimeToNextArenaChange(int64_t nowMsecs) const {
    const float progress = GetCyclesProgress(nowMsecs);
    // At a progress of 7.25 there is 0.75 of a cycle left; exactly on a change it is a whole one.
    const float left = 1 - (progress - std::floor(progress));
    return std::chrono::milliseconds(std::llround(static_cast<float>(cycleMsecs_) * left));
}

std::chrono::milliseconds ArenaSequencer::GetTimeLeftToNextLeft(const ArenaTemplate& arena,
                                                                int64_t nowMsecs) const {
    const auto arenas = static_cast<float>(std::max<size_t>(parentArenas_.size(), 1));
    const auto index = static_cast<float>(IndexOf(arena));
    // With three arenas, index 1 and a progress of 5.5, fmod gives 1.5, which leaves 1.5 cycles
    // until cycle 7. Before the first turn the remainder is negative and lengthens the wait: at
    // 0.5 it is -0.5, so 3.5 cycles are left until cycle 4. This matches the moves in GetLevel.
    const float left = arenas - std::fmod(GetCyclesProgress(nowMsecs) - index, arenas);
    return std::chrono::milliseconds(std::llround(static_cast<float>(cycleMsecs_) * left));
}

}  // namespace grindle
