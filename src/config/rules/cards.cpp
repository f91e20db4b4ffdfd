/*
 * Resolves what comes with a character card: the gear its hero wears, the modifiers it adds, and
 * the gems that fit. GetGears merges the hero's gear with the card's through FindSlot, and
 * AddCardModifiers builds on that result. Missing links, such as a card without a hero, lead to an
 * empty list or null instead of an error.
 */
#include "config/rules/cards.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "config/rules/levels.h"
#include "foundation/utils/lists.h"

namespace grindle {
const GearTemplate* FindSlot(const std::vector<const GearTemplate*>& gears, GearSlot slot) {
    const auto found = std::ranges::find_if(
        gears, [=](const GearTemplate* gear) { return gear && gear->slot == slot; });
    return found == gears.end() ? nullptr : *found;
}

std::vector<const GearTemplate*> GetGears(const CharacterCardTemplate& card) {
    std::vector<const GearTemplate*> gears;
    const EntityTemplate* hero = card.entity();
    if (!hero) return gears;
    // The hero's gear sets the slots and their order, so card gear for any other slot has no
    // effect.
    for (const GearTemplate* gear : hero->defaultGears()) {
        if (!gear) continue;
        const GearTemplate* replacement = FindSlot(card.replaceGears(), gear->slot);
        gears.push_back(replacement ? replacement : gear);
    }
    return gears;
}

void AddCardModifiers(ValueModifiers& modifiers, const CharacterCardTemplate& card, int level) {
    modifiers.Add(card.passiveModifiers);
    // Needs no null check, because GetGears leaves out missing pieces.
    for (const GearTemplate* gear : GetGears(card)) modifiers.Add(gear->passiveModifiers);
    for (const CharacterPerk* perk : card.perks()) {
        if (perk) modifiers.Add(perk->modifiers);
    }
    // A level without a row in the table adds nothing, and the other modifiers stay.
    if (const auto* row = GetCardLevel(card.leveling(), level))
        modifiers.Add(row->passiveModifiers);
}

const EntityTemplate* GetEntity(const CharacterTO* character) {
    const CharacterCardTO* card = character ? character->card.Get() : nullptr;
    const CharacterCardTemplate* owned = card ? card->template_() : nullptr;
    return owned ? owned->entity() : nullptr;
}

std::string GetVersionString(const WorldPlayerTO& player) {
    return "E" + player.engineVersion + "A" + player.appVersion + "C" + player.cmsVersion + "P" +
           std::to_string(player.platform);
}

bool Matches(const GemTemplate* gem, const GemSocketTemplate* socket, const EntityTemplate* hero) {
    const auto holds = [](const List<uint32_t>& ids, uint32_t id) { return Contains(ids, id); };
    if (!gem) return false;
    // The two lists treat emptiness differently: a gem without sockets fits no given socket, while
    // one without owners may be used by every hero.
    if (socket && !holds(gem->sockets_id, socket->id)) return false;
    return !hero || gem->owners_id.empty() || holds(gem->owners_id, hero->id);
}

}  // namespace grindle
