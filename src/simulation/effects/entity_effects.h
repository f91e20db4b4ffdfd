#pragma once

#include <vector>

#include "foundation/locks/locker.h"
#include "simulation/combat/weapon_plugin.h"
#include "simulation/effects/effect_group.h"
#include "simulation/entities/entity_component.h"
#include "simulation/entities/numbers_stack.h"

namespace grindle {

class EntityPushPullEffect;
class IEntityProjectileAbsorber;
struct Tag;

// The effects on an entity.
class EntityEffects : public AbstractEntityComponent {
  public:
    using Templates = std::vector<const EffectTemplate*>;

    const char* Name() const override { return "EntityEffects"; }
    using AbstractEntityComponent::SetParent;
    void SetParent(Entity& parent) override;
    void Tick() override;
    void OnRemoved() override;
    void Retire() override { ProjectileAbsorbers.Clear(); }

    // Adds an effect, or returns null: when the entity is dead, when the same effect runs already
    // and does not stack, or by chance. Without a giver the entity gives it to itself.
    EffectGroup* Add(const EffectTemplate& effect, Entity* giver, ValueModifiers* modifiers,
                     CastData* cast);
    void Add(const Templates& effects, Entity& giver, CastData& cast);
    void AddSelf(const Templates& effects, ValueModifiers* modifiers);
    // Adds an effect without asking whether it may be added.
    EffectGroup& ForceAdd(const EffectTemplate& effect, Entity* giver, ValueModifiers* modifiers,
                          CastData* cast);

    void RemoveEffect(const EffectTemplate& effect);
    void RemoveEffectsWithTag(const Tag& tag);
    void EndAllEffects();

    // The effects in the order they came, with those that ended but still cool down.
    const List<Ref<EffectGroup>>& Groups() const { return groups_; }
    EffectGroup* FindEffect(const EffectTemplate& effect) const;
    template <class T>
    T* FindEffect() const {
        for (const Ref<EffectGroup>& group : groups_) {
            if (T* found = group->template Find<T>()) return found;
        }
        return nullptr;
    }

    Locker InvisibilityLock;  // invisible to enemies while it is held
    NumbersStack VisualScale{FixedNumber::One};
    PluginList<IEntityProjectileAbsorber> ProjectileAbsorbers;

    SignalInTurn<EffectGroup&> Added;
    SignalInTurn<EffectGroup&> Removed;
    FastSignal<EntityPushPullEffect&, bool> PushPull;  // began, ended

  private:
    bool ResolveConflict(const EffectTemplate& effect, ValueModifiers* modifiers);
    template <class Matches>
    void EndAndRemove(Matches matches);
    void ToggleVfx(const EffectGroup& group, bool on);
    void OnDelayComplete(EffectGroup& group);
    void OnEffectGroupEnd(EffectGroup& group);
    void OnDeath(Entity&) { EndAllEffects(); }

    List<Ref<EffectGroup>> groups_;
};

}  // namespace grindle
