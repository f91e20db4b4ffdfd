/*
 * Works out what a hero wears with a card, finds the hero behind a player's choice and builds a
 * version text. The functions are independent and keep no state. Gear and heroes come back as
 * pointers to configuration records, not copies, so the configuration must outlive the results.
 */
#include "config/root/game_config_utils.h"

#include "config/gameplay/entities.h"
#include "config/gameplay/gear.h"
#include "config/meta/cards.h"
#include "config/transfer/match.h"

namespace grindle {

std::vector<const GearTemplate*> GameConfigUtils::GetGears(const CharacterCardTemplate& card) {
    std::vector<const GearTemplate*> gears;
    if (!card.entity()) return gears;
    for (const GearTemplate* gear : card.entity()->defaultGears()) {
        if (!gear) continue;
        // The first match wins. Card gear for a slot without a default piece is left out.
        for (const GearTemplate* replacement : card.replaceGears()) {
            if (replacement && replacement->slot == gear->slot) {
                gear = replacement;
                break;
            }
        }
        gears.push_back(gear);
    }
    return gears;
}

const EntityTemplate* GameConfigUtils::GetEntity(const CharacterTO* character) {
    if (!character || !character->card || !character->card->template_()) return nullptr;
    return character->card->template_()->entity();
}

std::string GameConfigUtils::GetVersionString(const WorldPlayerTO& player) {
    return "E" + player.engineVersion + "A" + player.appVersion + "C" + player.cmsVersion + "P" +
           std::to_string(player.platform);
}

}  // namespace grindle
