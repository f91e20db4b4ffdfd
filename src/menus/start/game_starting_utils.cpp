/*
 * Picks a level for quick play, an arena or a tournament and dispatches it as a signal. The starts
 * all end in StartLevelLoader, and each returns silently if it finds no level. Quick play and the
 * list of visible levels share one filter, which selects by tag and sorts.
 */
#include "menus/start/game_starting_utils.h"

#include <algorithm>

#include "app/config/game_config_handle.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/utils/lists.h"
#include "meta/arenas/player_arenas.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/user_profile.h"
#include "meta/tournaments/player_tournament.h"

namespace grindle {
namespace {

using Levels = std::vector<const LevelTemplate*>;

template <class Source>
Levels SelectLevels(const Source& source, uint32_t tagId, uint32_t secondaryTagId) {
    Levels selected;
    for (const auto& entry : source) {
        const LevelTemplate* level = &*entry;
        if (!level) continue;
        // A secondary tag of 0 means none and is not looked up. A level that carries both tags is
        // still added once.
        const bool isWanted = Contains(level->tags_id, tagId) ||
                              (secondaryTagId != 0 && Contains(level->tags_id, secondaryTagId));
        if (isWanted) selected.push_back(level);
    }
    // Levels of equal ordering keep the order of the source: 5, 9, 5 becomes 9, 5, 5 with the
    // earlier 5 ahead.
    std::ranges::stable_sort(selected, std::greater(), &LevelTemplate::ordering);
    return selected;
}

}  // namespace

void GameStartingUtils::Inject(Container& scope) {
    scope.Get(engine_, gameConfig_, user_, loadLevel_);
}

void GameStartingUtils::StartLevelLoader(LoginMode mode, const GameTypePackage& package,
                                         const std::shared_ptr<MultiplayerRoom>& room) const {
    loadLevel_->Dispatch(mode, package, room);
}

void GameStartingUtils::StartQuickPlay() const {
    const ArenaTemplate* arena = user_->Profile.Arenas.LastUnlockedArena();
    if (!arena) return;
    const Levels levels = SelectLevels(arena->levels(), kMatchTag, 0);
    // An empty list has to be turned away before the draw, which needs at least one index.
    if (levels.empty()) return;
    const int drawn = engine_->chance.Range(0, static_cast<int>(levels.size()));
    StartLevelLoader(LoginMode::Quick, {.arena = arena, .levelTemplate = levels[drawn]});
}

void GameStartingUtils::StartArenaLevel(const ArenaTemplate* arena) const {
    PlayerProfile& profile = user_->Profile;
    if (!arena) arena = profile.Arenas.LastUnlockedArena();
    // The arena can still be null here, if none was given and none is unlocked.
    const LevelTemplate* level = arena ? profile.Arenas.GetLevelNow(*arena) : nullptr;
    if (!level) return;
    StartLevelLoader(LoginMode::Quick,
                     {.arena = arena, .levelTemplate = &profile.PlayedLevels.FirstToPlay(*level)});
}

void GameStartingUtils::StartTournamentLevel(const IPlayerTournament& tournament) const {
    // Whether a match is allowed is asked at the moment of the start, whatever a button showed
    // before.
    const LevelTemplate* level = tournament.CanPlay() ? tournament.GetLevelToPlay() : nullptr;
    if (!level) return;
    StartLevelLoader(LoginMode::Quick,
                     {.tournament = &tournament.BaseTemplate(), .levelTemplate = level});
}

Levels GameStartingUtils::GetAllVisibleLevels(uint32_t tagId, uint32_t secondaryTagId) const {
    // This reads the levels of the whole configuration, regardless of what the player has
    // unlocked.
    return SelectLevels(gameConfig_->Data().levels, tagId, secondaryTagId);
}

}  // namespace grindle
