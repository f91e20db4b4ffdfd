#pragma once

#include <optional>

#include "config/gameplay/effects_movement.h"
#include "foundation/locks/locker.h"
#include "foundation/math/fvector.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/effects/entity_effect.h"
#include "simulation/entities/entity_position.h"

namespace grindle {

// Lets the carrier jump over what stops it: walls, obstacles and pits.
class ParkourMovementEffect : public AbstractEntityEffect<ParkourMovementEffectTemplate>,
                              public IFallGuard {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "ParkourMovementEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;
    void End() override;
    bool PreventsFall() override { return TryStart(false); }

    bool IsActive() const { return target_.has_value(); }
    FastSignal<const ParkourMovementEffectTemplate&, FVector, FixedNumber>
        Start;  // where to, speed

    // Where something would stop the carrier within a distance, so that a jump could begin there.
    std::optional<FVector> FindFuturePotentialJumpPoint(FVector from, FVector direction,
                                                        FixedNumber maxDistance) const;
    std::optional<FVector> FindJumpEndPoint(FVector from, FVector direction) const;

  private:
    bool TryStart(bool onlyIfBlocked);
    void StartTo(FVector target);
    void TickFlight();
    FixedNumber GetSpeed() const;
    void Stop();

    std::optional<FVector> target_;  // of the jump that is on
    LockToken collisionToken_;
    LockToken movementToken_;
    FixedNumber secondsUntilNextJump_;
};

}  // namespace grindle
