/*
 * Puts gear on an entity as it joins the world and keeps the passive modifiers and effects of what
 * it wears in step with each swap. The character, if there is one, has to be set before that,
 * because joining is when the card or template is read. The weapon queries look up the first
 * weapon slot on each call, so they follow a swap at once.
 */
#include "simulation/entities/entity_gear_outfit.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "config/gameplay/gear.h"
#include "config/meta/cards.h"
#include "config/rules/cards.h"
#include "config/transfer/match.h"
#include "foundation/core/errors.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity.h"

namespace grindle {

void EntityGearOutfit::Set(const CharacterTO* character) {
    if (entity) throw InvalidOperationError("Can't set gear after added to world");
    character_ = character;
}

const CharacterCardTO* EntityGearOutfit::Card() const {
    return character_ ? character_->card.Get() : nullptr;
}

void EntityGearOutfit::SetParent(Entity&) {
    // A character whose card yields no template gets neither the card's gear nor the defaults;
    // those are for entities without a character.
    const CharacterCardTemplate* card = Card() ? Card()->template_() : nullptr;
    if (card) {
        for (const GearTemplate* gear : GetGears(*card)) Set(gear);
    } else if (!character_) {
        for (const GearTemplate* gear : Template().defaultGears()) Set(gear);
    }
}

void EntityGearOutfit::Set(const GearTemplate* gear) {
    if (!gear) return;
    const GearTemplate* previous = Get(gear->slot);
    // Putting on the worn piece again changes nothing; going on would apply its modifiers twice.
    if (previous == gear) return;
    // The old piece leaves with its modifiers and effects before the new one brings its own, and
    // the new one takes over its place in the list, so a slot is held by one piece at most.
    if (previous) {
        Modifiers().RemoveOnce(previous->passiveModifiers);
        for (const EffectTemplate* effect : previous->passiveEffects()) {
            if (effect) entity->Effects->RemoveEffect(*effect);
        }
        *std::find(gears_.begin(), gears_.end(), previous) = gear;
    } else {
        gears_.push_back(gear);
    }
    Modifiers().Add(gear->passiveModifiers);
    entity->Effects->AddSelf(gear->passiveEffects(), &Modifiers());
    // Sent after the swap, so a listener that calls Get already finds the new piece; previous is
    // null if the slot was empty.
    GearChanged.TryDispatch(gear, previous);
}

const GearTemplate* EntityGearOutfit::Get(GearSlot slot) const {
    for (const GearTemplate* gear : gears_) {
        if (gear->slot == slot) return gear;
    }
    return nullptr;
}

const AbilityTemplate* EntityGearOutfit::GetBaseWeaponAbility(WeaponTypeAssignment weapon) const {
    const GearTemplate* gear = Get(GearSlot::Weapon1);
    return gear ? GameWorldUtils::GetAssignedAbility(*gear, weapon) : nullptr;
}

int EntityGearOutfit::GetNumUltimateLevels() const {
    const GearTemplate* gear = Get(GearSlot::Weapon1);
    return gear ? static_cast<int>(gear->ultimate.size()) : 0;
}

const EntityUltimateConfig* EntityGearOutfit::GetUltimateConfigFromWeapon(int index) const {
    // With three levels, 0 to 2 pass. Without a weapon the count is 0, so the lookup below is not
    // reached with a null weapon.
    if (index < 0 || index >= GetNumUltimateLevels()) return nullptr;
    return Get(GearSlot::Weapon1)->ultimate[static_cast<size_t>(index)].Get();
}

const ModifiableValue* EntityGearOutfit::GetUltimateChargeSpeed() const {
    const GearTemplate* gear = Get(GearSlot::Weapon1);
    return gear ? gear->ultimateChargeSpeed.Get() : nullptr;
}

const ScenoAsset* EntityGearOutfit::GetPrototypeForEntity(const Entity& spawned) const {
    const CharacterCardTemplate* card = Card() ? Card()->template_() : nullptr;
    if (!card) return nullptr;
    for (const auto& look : card->entityPrototypeLookup) {
        // Templates are matched by address. An entry without a prototype is passed over, so a
        // later one for the same template can still answer.
        if (look && look->entity() == &spawned.Template && look->prototype()) {
            return look->prototype();
        }
    }
    return nullptr;
}

}  // namespace grindle
