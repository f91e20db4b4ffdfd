#pragma once

#include <memory>
#include <string>

#include "config/modifiers/value_modifiers.h"
#include "foundation/core/ref.h"
#include "foundation/math/fixed_number.h"
#include "foundation/math/fvector.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/entities/entity_component.h"
#include "simulation/entities/numbers_stack.h"

namespace grindle {

class AIController;
class CastData;
class EntityAbilities;
class EntityAssistTracker;
class EntityCharacterInput;
class EntityControlZone;
class EntityEffects;
class EntityGearOutfit;
class EntityPosition;
class EntityPowerUp;
class EntityProjectile;
class EntityShield;
class EntityUltimateCharge;
class EntityVisualHook;
class GameWorld;
class WorldPlayer;
struct CharacterEntityTemplate;
struct EntityClassTemplate;
struct EntityClassVfxTemplate;
struct EntityFilterConditionTemplate;
struct EntityTemplate;
struct ProjectileEntityTemplate;

// Every object of a match: heroes, projectiles, control zones, power-ups, flags, revive markers.
// What it can do lies in its components. EntityFactory makes entities, WorldEntities owns those
// that are in the world. One that left the world stays complete for whoever still refers to it.
class Entity : public Counted {
  public:
    Entity(GameWorld& world, const EntityTemplate* entityTemplate, WorldPlayer* owner, int uid);
    ~Entity() override;

    // Joins the world: attaches the components and fills the health. Called by WorldEntities::Add.
    void SetParent(GameWorld& world);
    void Tick();
    // Called by WorldEntities once the entity is out of its list.
    void OnRemoved();
    // Called a while after the removal: lets go of what the entity refers to, so that circles end.
    void Retire();

    template <class T>
    T* AddComponent(std::unique_ptr<T> component) {
        T* added = component.get();
        Append(std::move(component));
        return added;
    }
    template <class T>
    T* GetComponent() const {
        for (const auto& component : components_) {
            if (T* found = dynamic_cast<T*>(component.get())) return found;
        }
        return nullptr;
    }

    GameWorld* World = nullptr;  // null until it joined
    WorldPlayer& Owner;
    const EntityTemplate& Template;
    const CharacterEntityTemplate* const CharacterTemplate;    // null for what is no hero
    const ProjectileEntityTemplate* const ProjectileTemplate;  // null for what is no projectile
    const int Uid;
    std::string name;  // shown by the views
    std::string TriggersLabel;

    const Ref<ValueModifiers> Modifiers;
    NumbersStack MaxHealthModifier;

    // Components that every entity has.
    EntityPosition* Positioning;
    EntityVisualHook* Visual;
    EntityGearOutfit* Gear;
    EntityAbilities* Abilities;
    EntityEffects* Effects;
    EntityShield* Shield;
    // Components that only some kinds of entities have, else null.
    EntityCharacterInput* ControlInput = nullptr;
    EntityAssistTracker* AssistTracking = nullptr;
    EntityUltimateCharge* UltimateCharge = nullptr;
    EntityProjectile* Projectile = nullptr;
    EntityControlZone* ControlZone = nullptr;
    EntityPowerUp* PowerUp = nullptr;
    AIController* Ai = nullptr;  // from the first time on that a bot plays it

    // The cast that spawned this entity, and which of its targets it was spawned for (-1: none).
    Ref<CastData> ParentCastData;
    int ParentCastDataTarget = -1;

    FastSignal<Entity&, FixedNumber> HealthChanged;  // with the health before
    FastSignal<Entity&> ShieldChanged;
    FastSignal<Entity&> Died;  // always before the HealthChanged of the same hit
    FastSignal<Entity&> Removed;

    int Team() const;
    const EntityClassTemplate& TemplateClass() const;
    const EntityClassVfxTemplate* TemplateClassVfx() const;
    Entity* Parent() const;
    Entity& GetRootParent();
    bool IsOwnersMainEntity() const;
    bool UserCanSeeEntity() const;
    bool MatchesFilter(const EntityFilterConditionTemplate* filter) const;

    FVector Position() const;
    void SetPosition(FVector position);
    FVector Facing() const;
    void SetFacing(FVector facing);
    FVector PredictedPosition() const;
    FVector TargetPosition() const;
    void SetTargetPosition(FVector position);

    FixedNumber Health() const { return health_; }
    void SetHealth(FixedNumber health);
    // Fills a new entity's health, as what it came with may have changed how much it can have.
    void FillHealth() { health_ = MaxHealth(); }
    FixedNumber MaxHealth() const { return MaxHealthModifier.Value(); }
    bool HasBaseHealth() const { return MaxHealthModifier.BaseValue() > 0; }
    FixedNumber TotalShield() const;
    FixedNumber HealthWithShield() const { return health_ + TotalShield(); }
    bool IsAlive() const { return health_ > 0; }
    bool IsDead() const { return health_ <= 0; }
    bool IsActive() const;
    bool IsTargetable() const;

    void MarkForRemoval() { NeedsRemoving = true; }
    bool NeedsRemoving = false;
    bool WasRemovedBeforeDeath = false;
    FixedNumber TimeAddedToWorld;
    FixedNumber SecondsInsideControlZone;

    std::string ToString() const;
    std::string Label() const;  // the same without brackets

  private:
    void Append(std::unique_ptr<AbstractEntityComponent> component);

    List<std::unique_ptr<AbstractEntityComponent>> components_;
    FixedNumber health_;
};

}  // namespace grindle
