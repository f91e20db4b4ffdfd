#pragma once

#include <string>

#include "config/transfer/match.h"
#include "engine/objects/component.h"

namespace grindle {

class GameWorld;
class IMultiplayerMatchmaking;
class WorldPlayer;

// Takes the user through a match: he joins a team, gets his hero, may change it when the rules
// allow it, and what his controls want travels to the relay once for each frame of the match.
class LocalPlayer : public Component {
  public:
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;

    // The hero that he plays next; one that he has.
    void Choose(size_t character);
    const List<Box<CharacterTO>>& Characters() const { return profile_->characters; }
    const CharacterTO* Chosen() const { return chosen_; }

  private:
    Routine LifeCycle();
    Routine BecomeHero();
    void SendControl();

    GameWorld* world_ = nullptr;
    IMultiplayerMatchmaking* multiplayer_ = nullptr;
    WorldPlayerTO* profile_ = nullptr;
    const CharacterTO* chosen_ = nullptr;
    bool wantsOther_ = false;
    float timeSinceControl_ = 0;
    int lastControlFrame_ = -1;
};

}  // namespace grindle
