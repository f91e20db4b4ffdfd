#pragma once

#include "config/gameplay/enums.h"
#include "foundation/signals/fast_signal.h"
#include "simulation/entities/entity_component.h"

namespace grindle {

struct AbilityTemplate;
struct CharacterCardTO;
struct CharacterTO;
struct EntityUltimateConfig;
struct GearTemplate;
struct ModifiableValue;
struct ScenoAsset;

// What an entity wears and carries: one piece of gear a slot. A hero's comes from its card, any
// other entity's from its template. Gear brings modifiers and effects of its own.
class EntityGearOutfit : public AbstractEntityComponent {
  public:
    const char* Name() const override { return "EntityGearOutfit"; }
    using AbstractEntityComponent::SetParent;
    void SetParent(Entity& parent) override;

    // Takes the hero card; only before the entity joins the world. The player keeps it.
    void Set(const CharacterTO* character);
    const CharacterTO* Character() const { return character_; }
    const CharacterCardTO* Card() const;

    void Set(const GearTemplate* gear);
    const GearTemplate* Get(GearSlot slot) const;
    FastSignal<const GearTemplate*, const GearTemplate*> GearChanged;  // new, previous

    // The ability that the weapon in the first slot binds to a weapon slot, or null.
    const AbilityTemplate* GetBaseWeaponAbility(WeaponTypeAssignment weapon) const;
    int GetNumUltimateLevels() const;
    const EntityUltimateConfig* GetUltimateConfigFromWeapon(int index) const;
    const ModifiableValue* GetUltimateChargeSpeed() const;
    // The card's own look for an entity that this one spawned.
    const ScenoAsset* GetPrototypeForEntity(const Entity& spawned) const;

  private:
    List<const GearTemplate*> gears_;
    const CharacterTO* character_ = nullptr;
};

}  // namespace grindle
