#pragma once

#include <algorithm>
#include <vector>

#include "config/gameplay/gear.h"
#include "foundation/signals/signal.h"

namespace grindle {

struct CharacterEntityTemplate;
struct EntityTemplate;
struct PlayerGearTO;

// Whom the parts of a hero's screen show, and what he tries on.
struct HeroDetailPopulationInfo {
    const CharacterEntityTemplate* Hero = nullptr;
    std::vector<const GearTemplate*> GearsSampling = {};  // at most one for each slot
    bool ForceRefresh = false;                            // although it is the same hero

    void SetGearToSample(const GearTemplate* gear) {
        if (!gear) return;
        ClearGearToSample(gear->slot);
        GearsSampling.push_back(gear);
    }
    void ClearGearToSample(GearSlot slot) {
        std::erase_if(GearsSampling,
                      [slot](const GearTemplate* each) { return each->slot == slot; });
    }
};

// A hero was chosen in a list.
class ScreenHeroesDetailShowSignal : public Signal<const EntityTemplate&> {};
// A screen shows a hero, and its parts fill themselves.
class ScreenHeroesDetailPopulateSignal : public Signal<const HeroDetailPopulationInfo&> {};
// A screen shows a piece of gear. The record is null for one that the player does not have.
class ScreenHeroGearDetailPopulateSignal
    : public Signal<const EntityTemplate&, const GearTemplate&, const PlayerGearTO*> {};
// What the player's heroes wear looks different now.
class GearSkinChangedSignal : public Signal<> {};

}  // namespace grindle
