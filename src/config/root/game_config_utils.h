#pragma once

#include <string>
#include <vector>

#include "config/gameplay/enums.h"

namespace grindle {

struct CharacterCardTemplate;
struct CharacterTO;
struct EntityTemplate;
struct GearTemplate;
struct WorldPlayerTO;

// Small rules over configuration records.
struct GameConfigUtils {
    // What a hero wears with this card: its default gear, each piece replaced by the card's for the
    // same slot.
    static std::vector<const GearTemplate*> GetGears(const CharacterCardTemplate& card);
    // The hero of a choice, or null.
    static const EntityTemplate* GetEntity(const CharacterTO* character);
    // "E1.2A3.4C5P2"
    static std::string GetVersionString(const WorldPlayerTO& player);
};

}  // namespace grindle
