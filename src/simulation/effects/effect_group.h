#pragma once

#include <memory>

#include "config/gameplay/effects.h"
#include "foundation/core/ref.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/combat/cast_data.h"
#include "simulation/entities/entity.h"

namespace grindle {

class EntityEffect;

// One effect on one entity: a buff, a stun, a shield, a push. Waits for its delay, runs for its
// life time, may be used up by attacks or hits, and does something at its end.
class EffectGroup : public Counted {
  public:
    EffectGroup(Entity& owner, const EffectTemplate& effect, Entity* giver,
                ValueModifiers* modifiers, CastData* cast);
    ~EffectGroup() override;

    const Ref<Entity> entity;
    const Ref<Entity> EffectGiver;  // null when nobody gave it
    const EffectTemplate& Effect;
    const Ref<ValueModifiers> Modifiers;  // under which the effect's values are read
    const Ref<CastData> Cast;             // that brought it, or null

    FastSignal<EffectGroup&> DelayComplete;
    FastSignal<EffectGroup&> Ended;

    // All these times are in seconds.
    FixedNumber DelayLeft;
    FixedNumber LifeLeft;      // 0 or less: until something ends it
    FixedNumber CooldownLeft;  // between its end and what follows from that
    void ResetLifeLeft();

    bool HasEnded() const { return ended_; }
    bool IsDelayComplete() const { return DelayLeft <= 0; }
    bool NeedsRemoving() const { return ended_ && CooldownLeft <= 0; }

    // Starts the effect, unless it has to wait.
    void Init();
    void Tick();
    void End();

    // Finds a component, but only among those that have started.
    template <class T>
    T* Find() const {
        for (size_t i = 0; i < started_; ++i) {
            if (T* found = dynamic_cast<T*>(components_[i].get())) return found;
        }
        return nullptr;
    }

  private:
    void OnDelayComplete();
    void StartComponents();
    void ListenForUse(bool on);
    void DoPostAbilityIfEnded();
    void OnProducedAttack(CastData& cast, CastDataTarget& target);
    void OnPreProduceAbility(const AbilityTemplate& ability);
    void OnPreProduceAbilityWeapon(WeaponTypeAssignment weapon);
    void OnReceivedAttack(CastData& cast, CastDataTarget& target);
    void CheckAttacksLeft(const AbilityTemplate* ability);
    void CountDown(int& left);

    List<std::unique_ptr<EntityEffect>> components_;
    size_t started_ = 0;  // how many components
    int attacksLeft_ = 0;
    int hitsLeft_ = 0;
    bool ended_ = false;
};

}  // namespace grindle
