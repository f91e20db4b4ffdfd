#pragma once

#include "foundation/core/ref.h"
#include "foundation/locks/locker.h"
#include "foundation/math/fixed_number.h"
#include "simulation/core/component.h"
#include "simulation/entities/entity_objective_interest.h"

namespace grindle {

class Entity;
class LevelAiManager;
class WorldPlayer;

// One against all: whoever kills the juggernaut becomes the next one, and scores for as long as he
// lives. When he is gone without a killer, everybody is on his own until the next kill. While he
// lives, he is what all others look for.
class LevelJuggernautMode : public AbstractWorldComponent, public IEntityObjectiveInterest {
  public:
    const char* Name() const override { return "LevelJuggernautMode"; }
    using AbstractWorldComponent::SetParent;
    void SetParent(GameWorld& world) override;
    void Tick() override;

    FVector Position() const override;
    FixedNumber ZoneRadius() const override { return FixedNumber::Zero; }
    bool Enabled() const override { return state_ == State::OneLives; }
    bool IsHighPriorityFor(const Entity& entity) const override;

    static constexpr int kJuggernautTeam = 1;
    // The juggernaut's hero, or null while there is none.
    const Entity* Juggernaut() const {
        return state_ == State::OneLives ? juggernaut_.Get() : nullptr;
    }

  private:
    enum class State { NoneYet, OneLives, FreeForAll };

    void OnEntityRemoved(Entity& hero);
    void SetToJuggernaut(Entity& hero);
    void SetToFFa();
    int GetTeamFor(const WorldPlayer& player) const;
    void KeepRoomForPeople();
    bool IsLastFrame() const;
    void EndEven();

    State state_ = State::NoneYet;
    Ref<Entity> juggernaut_;  // the last one
    FixedNumber accumulatedScore_;
    LevelAiManager* bots_ = nullptr;
    LockToken fillLock_;
};

}  // namespace grindle
