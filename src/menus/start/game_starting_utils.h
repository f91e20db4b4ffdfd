#pragma once

#include <memory>
#include <vector>

#include "app/signals/scene_signals.h"

namespace grindle {

class Container;
class Engine;
class GameConfigHandle;
class IPlayerTournament;
class UserProfile;

// Every match that the menus start begins here.
class GameStartingUtils {
  public:
    // The labels that put a level into a list.
    static constexpr uint32_t kMatchTag = 1;
    static constexpr uint32_t kDeveloperTag = 2;
    static constexpr uint32_t kLessonTag = 3;

    void Inject(Container& scope);

    void StartLevelLoader(LoginMode mode, const GameTypePackage& package,
                          const std::shared_ptr<MultiplayerRoom>& room = nullptr) const;
    // Starts any map of the arena that the player has opened last.
    void StartQuickPlay() const;
    // Starts what the arena plays now; the last one without a choice. A map whose lesson was never
    // played begins with that.
    void StartArenaLevel(const ArenaTemplate* arena = nullptr) const;
    // Starts one of the tournament's maps, as long as a match counts.
    void StartTournamentLevel(const IPlayerTournament& tournament) const;

    // The levels with one of the labels, the highest ordering first.
    std::vector<const LevelTemplate*> GetAllVisibleLevels(uint32_t tagId,
                                                          uint32_t secondaryTagId = 0) const;

  private:
    Engine* engine_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    UserProfile* user_ = nullptr;
    LoadLevelSignal* loadLevel_ = nullptr;
};

}  // namespace grindle
