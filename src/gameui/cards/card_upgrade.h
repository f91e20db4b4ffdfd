#pragma once

#include <string>

#include "config/transfer/profile_inventory.h"
#include "foundation/routines/routine.h"
#include "meta/economy/rewarding_steps.h"

namespace grindle {

class CharacterCardUi;
class EntityPortraitPanel;
class UiRect;

// What is heard of a card that goes up a level, beat by beat.
struct CardUpgradeSounds {
    std::string showDialog = "ui-card-upgrade-show-dialog";
    std::string changeCardCount = "ui-card-upgrade-card-count-changed";
    std::string populateBar = "ui-card-upgrade-populate-bar";
    std::string upgradeStat = "ui-card-currency-up";
    std::string levelCap = "ui-card-upgrade-level-cap";
};

// How a card goes up a level: its copies drain, its level jumps, each value counts up, and its hero
// may learn more. A beat takes half a second. Whoever starts it owns the view, and the routine ends
// with him. The hero is shown by a portrait of his own, or by that of the card. Something may
// bounce when the level jumps.
Routine ShowCardUpgrade(CharacterCardUi* view, EntityPortraitPanel* heroView,
                        RewardingCharacterCardUpgradedStep step, PlayerHeroTO hero,
                        CardUpgradeSounds sounds = {}, const UiRect* bounces = nullptr);

}  // namespace grindle
