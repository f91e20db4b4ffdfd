#pragma once

#include <optional>

#include "foundation/math/fvector.h"
#include "simulation/effects/entity_effect.h"

namespace grindle {

// Keeps one of two sets of effects on the carrier: the active one while it is undisturbed, the
// other for a while after it attacks, is hurt or moves.
class SubConditionalEffect : public AbstractEntityEffect<SubConditionalEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "SubConditionalEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;
    void End() override;

  private:
    void OnProducedAttack(const AbilityTemplate&) { Disturb(afterAttack_); }
    void OnReceivedAttack(CastData& cast, CastDataTarget& target);
    // Whether a disturbance from before the effect still counts. If so, takes up the rest of it.
    bool WasDisturbed(FixedNumber since, FixedNumber period);
    void Disturb(FixedNumber period);
    void SetActive(bool active);
    void EndSubEffects();

    // How many seconds each kind of disturbance counts; 0: not at all.
    FixedNumber afterAttack_;
    FixedNumber afterHit_;
    FixedNumber afterMove_;
    FixedNumber moveRequired_;

    FixedNumber timeTillReapply_;
    FixedNumber secondsMoving_;
    FVector lastPosition_;
    List<Ref<EffectGroup>> subEffects_;
    std::optional<bool> active_;
};

}  // namespace grindle
