#pragma once

#include <string>

#include "worldview/overlays/world_tracker_with_offscreen.h"

namespace grindle {

class Container;
class Entity;
class GameWorld;
class WorldSpaceUI;

// One thing that a newcomer learns by doing it. Its hint goes once he has done it, and the lesson's
// script hears that it is gone.
class LessonStep : public Component {
  public:
    WorldTrackerWithOffscreen* arrow = nullptr;
    glm::vec3 place{0};  // in the arena, where the arrow points
    std::string doneSound = "ability-ready";

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&LessonStep::arrow, &LessonStep::place, &LessonStep::doneSound>();
    }

  protected:
    // Whether he has done it, asked in each picture in which the user has a hero.
    virtual bool IsDone(Entity& hero) = 0;

    GameWorld* world_ = nullptr;

  private:
    bool isDone_ = false;
};

}  // namespace grindle
