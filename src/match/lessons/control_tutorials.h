#pragma once

#include "foundation/core/ref.h"
#include "foundation/signals/connection.h"
#include "match/lessons/lesson_step.h"

namespace grindle {

class CastData;
class LevelPayloadManager;
class LvlPickupFlagSpawnNode;
struct CastDataTarget;

// A step to learn aiming: for a while, and to hit something; who hits often has aimed well enough.
// Thumbs and mouse count alike: what matters is the hero.
class AimTutorial : public LessonStep {
  public:
    SceneObject* landScapeAdvicePrototype = nullptr;

    void OnStart() override;

    static constexpr auto Fields() {
        return FieldsOf<&AimTutorial::landScapeAdvicePrototype>(LessonStep::Fields());
    }

  private:
    bool IsDone(Entity& hero) override;
    void Watch(Entity& hero);
    void LookThere(const Entity& hero) const;
    // Called in the middle of a frame of the match: only takes a note.
    void OnProducedDamage(CastData&, CastDataTarget& target);

    Ref<Entity> hero_;
    Connection hits_;
    Connection shotsHit_;
    float secondsAiming_ = 0;
    int hitCount_ = 0;
};

// A step to learn walking: into the ring. The hint is out of the way while the hero walks.
class MoveTutorial : public LessonStep {
  public:
    static constexpr float DRAGGING_TIME_REQUIRED = 0.5f;
    static constexpr float SHOW_AGAIN_AFTER_NO_DRAG = 2;

    SceneObject* moveTutorial = nullptr;
    SceneObject* ring = nullptr;  // a prototype, for the floor
    float radius = 1.5f;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        using M = MoveTutorial;
        return FieldsOf<&M::moveTutorial, &M::ring, &M::radius>(LessonStep::Fields());
    }

  private:
    bool IsDone(Entity& hero) override;
    void ShowHint(bool walks);

    const WorldSpaceUI* floor_ = nullptr;
    Weak<SceneObject> shownRing_;
    float secondsWalking_ = 0;  // below 0: he stands
};

// A step to learn the ultimate, once it is charged.
class UltimateTutorial : public LessonStep {
    bool IsDone(Entity& hero) override;
};

// A step to learn zones: take the lesson's first one, or the second, and be there.
class ZoneTutorial : public LessonStep {
  public:
    bool second = false;

    static constexpr auto Fields() { return FieldsOf<&ZoneTutorial::second>(LessonStep::Fields()); }

  private:
    bool IsDone(Entity& hero) override;

    bool hasBeenThere_ = false;
};

// A step to learn scoring. Only points for which he is by the flag or by the cart count.
class ScoreTutorial : public LessonStep {
  public:
    void OnInjected() override;

  private:
    bool IsDone(Entity& hero) override;
    bool IsByObjective(const Entity& hero) const;
    // Called in the middle of a frame of the match: only takes a note.
    void OnTeamScoreChanged(int team, int score);

    const LvlPickupFlagSpawnNode* flag_ = nullptr;
    const LevelPayloadManager* cart_ = nullptr;
    Connection scores_;
    FixedNumber lastThere_ = FixedNumber::NegativeOne;  // by the clock of the match
    bool hasScored_ = false;
    float secondsByCart_ = 0;
};

}  // namespace grindle
