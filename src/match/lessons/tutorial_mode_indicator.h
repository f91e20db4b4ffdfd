#pragma once

#include <optional>

#include "config/meta/tutorials.h"
#include "match/lessons/level_tutorial_indicator.h"
#include "match/lessons/tutorial_entity_pointer.h"
#include "worldview/overlays/world_tracker_with_offscreen.h"

namespace grindle {

class GameWorld;
class WorldPlayer;

// Coaches a newcomer through a mode: in each picture it looks what he has to know now, says so, and
// points at the objective and at the enemies that matter.
class TutorialModeIndicator : public Component, public TutorialEntityPointer::PositionsPopulator {
  public:
    WorldTrackerWithOffscreen* Arrow = nullptr;
    TutorialEntityPointer* enemiesPointer = nullptr;
    LevelTutorialIndicator* textIndicator = nullptr;

    void PopulatePositions(std::vector<glm::vec3>& positions) override;

    void Inject(Container& scope) override;
    void OnWake() override;
    void OnInjected() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using T = TutorialModeIndicator;
        return FieldsOf<&T::Arrow, &T::enemiesPointer, &T::textIndicator>();
    }

  protected:
    // Finds what the lesson is about; null when it is there, or else the name of what is missing.
    virtual const char* FindLesson() = 0;
    virtual bool IsReady() { return true; }  // asked while the user has a hero
    virtual void Evaluate() = 0;
    // Where the user has to go now; none when he is there.
    virtual std::optional<glm::vec3> Goal() const = 0;
    virtual bool IsMarked(const Entity& enemy) const = 0;

    using Prompt = Box<TutorialPointerText>;
    // Shows a prompt. False when it is shown already. Without a prompt nothing is.
    bool SetTitle(const TutorialPointerText* prompt, bool isWarning = false);
    void ShowNothing() { SetTitle(nullptr); }
    void Wait(float seconds) { secondsBeforeChange_ = seconds; }

    Entity& Hero() const;  // the user's, which lives
    int EnemyTeam() const;
    bool IsEnemySpawnNear(int range) const;

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    bool shouldPointAtEnemies_ = false;

  private:
    bool HasHero() const;
    void Coach();
    void PointArrow();
    float secondsBeforeChange_ = 0;
};

}  // namespace grindle
