/*
 * Carries one effect through its delay, its run and the cooldown after its end. Init or Tick
 * starts the components once the delay is over; from then on Tick steps them and counts down the
 * life time, while the listeners set by ListenForUse count attacks and hits. Whatever runs out
 * first leads to End, which undoes the started components. The post abilities follow at once or,
 * if there is a cooldown, from a later Tick.
 */
#include "simulation/effects/effect_group.h"

#include "config/gameplay/abilities.h"
#include "foundation/utils/lists.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/core/world.h"
#include "simulation/core/world_errors.h"
#include "simulation/effects/effects_factory.h"
#include "simulation/effects/entity_effect.h"

namespace grindle {

EffectGroup::EffectGroup(Entity& owner, const EffectTemplate& effect, Entity* giver,
                         ValueModifiers* modifiers, CastData* cast)
    : entity(owner),
      EffectGiver(giver),
      Effect(effect),
      Modifiers(modifiers),
      Cast(cast),
      DelayLeft(ValueModifierUtils::GetModified(effect.delay, modifiers)),
      CooldownLeft(ValueModifierUtils::GetModified(effect.cooldown, modifiers)),
      components_(EffectsFactory::CreateComponents(effect)) {
    ResetLifeLeft();
}

// Defined here because the header only declares EntityEffect, and deleting the components needs
// the complete type.
EffectGroup::~EffectGroup() = default;

void EffectGroup::ResetLifeLeft() {
    LifeLeft = ValueModifierUtils::GetModified(Effect.lifeTime, Modifiers);
}

void EffectGroup::Init() {
    // Kept out of the constructor so that the owner can listen to DelayComplete first: without a
    // delay it fires right here.
    if (IsDelayComplete()) OnDelayComplete();
}

void EffectGroup::OnDelayComplete() {
    // The delay of a group that ended early may still run out while its cooldown keeps it listed.
    // Nothing starts then, but DelayComplete is sent all the same.
    if (!ended_) StartComponents();
    DelayComplete.TryDispatch(*this);
}

void EffectGroup::StartComponents() {
    // A component that ends the group while it starts is the last to start.
    while (started_ < components_.size() && !ended_) {
        try {
            // Counted before the call, so that a component that ends the group from its own
            // SetParent is undone too. If the third one throws, the count goes back to 2 and End
            // undoes just the first two.
            components_[started_++]->SetParent(*this);
        } catch (const std::exception& error) {
            --started_;  // there is nothing to undo
            Logger::Error(WorldErrorCodes::Effects, error.what());
            End();
        }
    }
    if (ended_) return;
    attacksLeft_ = Effect.removeAfterAttacks;
    hitsLeft_ = Effect.removeAfterHits;
    ListenForUse(true);
}

void EffectGroup::ListenForUse(bool on) {
    EntityAbilities& abilities = *entity->Abilities;
    const auto listen = [on](auto& signal, const auto& callback) {
        if (on) {
            signal.Add(callback);
        } else {
            signal.Remove(callback);
        }
    };
    if (Effect.removeAfterAttacks > 0) {
        listen(abilities.PreProduceDamage, Bind<&EffectGroup::OnProducedAttack>(this));
        listen(abilities.StartedPreProduceAbility, Bind<&EffectGroup::OnPreProduceAbility>(this));
        listen(abilities.StartedPreProduceAbilityFromWeapon,
               Bind<&EffectGroup::OnPreProduceAbilityWeapon>(this));
    }
    if (Effect.removeAfterHits > 0) {
        listen(abilities.PreReceiveDamage, Bind<&EffectGroup::OnReceivedAttack>(this));
    }
}

void EffectGroup::Tick() {
    const FixedNumber deltaTime = entity->World->TickDeltaTime();
    if (DelayLeft > 0) {
        // What the last step overshoots is lost. A delay of 0.5 with ticks of 0.2 goes to 0.3, 0.1
        // and -0.1: the components start in the third tick and are first stepped in the fourth.
        DelayLeft -= deltaTime;
        if (IsDelayComplete()) OnDelayComplete();
        return;
    }
    if (ended_) {
        // A spent cooldown stops here, so the post abilities come just once, in the tick that uses
        // up the rest.
        if (CooldownLeft <= 0) return;
        CooldownLeft -= deltaTime;
        DoPostAbilityIfEnded();
        return;
    }
    for (const auto& component : components_) {
        component->Tick();
        if (ended_) return;
    }
    // Has to be tested before the subtraction, or an effect without a time limit would end at its
    // first tick.
    if (LifeLeft <= 0) return;
    LifeLeft -= deltaTime;
    if (LifeLeft <= 0) End();
}

void EffectGroup::End() {
    // Components and listeners may call End again while it runs; those calls stop here.
    if (std::exchange(ended_, true)) return;
    // Ending the components or telling the listeners may drop the other references to this group,
    // which is still used down to the last line.
    const Ref<EffectGroup> held(this);
    ListenForUse(false);
    for (size_t i = 0; i < started_; ++i) components_[i]->End();
    // An effect that ends while it still waits for its delay has done nothing yet, so nothing
    // follows here.
    if (IsDelayComplete()) DoPostAbilityIfEnded();
    Ended.TryDispatch(*this);
}

void EffectGroup::DoPostAbilityIfEnded() {
    if (!NeedsRemoving()) return;
    WorldAbilityOutputs& outputs = *entity->World->AbilityOutputs;
    Entity* caster = WorldAbilityOutputs::GetEntityOutputTarget(Effect.postAbilitiesFrom, entity,
                                                                EffectGiver, EffectGiver);
    for (const AbilityTemplate* ability : Effect.postAbilities()) {
        if (ability && caster) {
            caster->Abilities->Cast(*ability, caster->Position(), EffectGiver, Modifiers);
        }
    }
    outputs.DeployDirectOutput(Effect.postOutput.Get(), Effect.postOutputFrom,
                               Effect.postOutputTarget, *entity, EffectGiver, nullptr, nullptr);
}

// --- Used up

void EffectGroup::CountDown(int& left) {
    // Zero stays zero, both without a limit and after the last use. A limit of 2 goes to 1, then
    // to 0 and ends the group.
    if (left > 0 && --left == 0) End();
}

void EffectGroup::CheckAttacksLeft(const AbilityTemplate* ability) {
    if (!Effect.removeAfterAttacksWeapon.empty()) return;  // only uses of these weapons count
    const auto& counted = Effect.removeAfterAttacksAbilities();
    // An empty list counts every ability. With a list, an attack without an ability doesn't count.
    if (counted.empty() || (ability && Contains(counted, ability))) {
        CountDown(attacksLeft_);
    }
}

void EffectGroup::OnProducedAttack(CastData& cast, CastDataTarget&) {
    CheckAttacksLeft(cast.Ability);
}
void EffectGroup::OnPreProduceAbility(const AbilityTemplate& ability) {
    CheckAttacksLeft(&ability);
}
void EffectGroup::OnPreProduceAbilityWeapon(WeaponTypeAssignment weapon) {
    const auto& counted = Effect.removeAfterAttacksWeapon;
    if (Contains(counted, weapon)) CountDown(attacksLeft_);
}
void EffectGroup::OnReceivedAttack(CastData&, CastDataTarget& target) {
    if (target.ReceivedDamage > 0) CountDown(hitsLeft_);
}

}  // namespace grindle
