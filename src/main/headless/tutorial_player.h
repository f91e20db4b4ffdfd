#pragma once

#include "foundation/math/fvector.h"
#include "simulation/core/world.h"

namespace grindle {

class Entity;

// Plays a tutorial as it wants to be played: picks a hero, goes where the script points, and ends
// the level once the lesson is over. Uses nothing but the messages that a person could send.
class TutorialPlayer {
  public:
    explicit TutorialPlayer(GameWorld& world) : world_(world) {}
    static bool IsWantedIn(const GameWorld& world);

    static constexpr int kPlayerId = 1;
    static constexpr const char* kAccount = "learner";

    // Acts for the player, between two frames.
    void Step();

  private:
    struct Lesson {
        FVector goal;
        bool learnt;
    };
    Lesson CurrentLesson(const Entity& hero) const;
    void EndLevel();

    GameWorld& world_;
    bool joined_ = false;
    bool chose_ = false;
    int learntSince_ = 0;  // frame; 0: not yet
};

}  // namespace grindle
