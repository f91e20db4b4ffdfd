#pragma once

#include <string>
#include <vector>

#include "config/gameplay/gear.h"
#include "config/meta/cards.h"
#include "config/meta/gear_levels.h"
#include "config/modifiers/value_modifiers.h"
#include "config/transfer/match.h"

namespace grindle {

// The first gear for the slot, or null.
const GearTemplate* FindSlot(const std::vector<const GearTemplate*>& gears, GearSlot slot);

// What the hero of a card wears: its own gear, replaced by the card's where both have some for the
// same slot.
std::vector<const GearTemplate*> GetGears(const CharacterCardTemplate& card);

// Adds all that changes the values of a hero who plays with the card: the card itself, its gear,
// its perks and its level.
void AddCardModifiers(ValueModifiers& modifiers, const CharacterCardTemplate& card, int level);

// The hero that a player has chosen; null if there is none.
const EntityTemplate* GetEntity(const CharacterTO* character);

// A text for logs and reports that tells which game a player runs: "E1.2A3.4C5P2".
std::string GetVersionString(const WorldPlayerTO& player);

// Whether a gem fits into the socket, if one is given, and may be used by the hero, if one is
// given.
bool Matches(const GemTemplate* gem, const GemSocketTemplate* socket, const EntityTemplate* hero);

}  // namespace grindle
