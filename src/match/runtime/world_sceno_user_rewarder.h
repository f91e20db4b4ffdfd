#pragma once

#include <memory>

#include "foundation/core/live.h"

namespace grindle {

class Container;
class GameWorld;
class IMultiplayerMatchmaking;
class MatchReporter;
class UserProfile;
class WorldScenoHooks;

// Gives the signed-in player what a match has brought him, in the moment in which it ends. Nobody
// is signed in where a developer tries out a level.
class WorldScenoUserRewarder : public Live {
  public:
    WorldScenoUserRewarder();
    ~WorldScenoUserRewarder() override;
    void Inject(Container& scope);
    void OnInjected();

  private:
    void OnWorldEnded();

    GameWorld* world_ = nullptr;
    UserProfile* user_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    IMultiplayerMatchmaking* multiplayer_ = nullptr;
    std::unique_ptr<MatchReporter> reporter_;
};

}  // namespace grindle
