/*
 * Fills the sign over a hero from the player and the hero. Parts that are not set are skipped, but
 * a card panel needs a hero with a card.
 */
#include "worldview/stage/choose_class_name_display.h"

#include "config/gameplay/entities.h"
#include "config/rules/cards.h"

namespace grindle {

void ChooseClassNameDisplay::Populate(const WorldPlayerTO& player, const CharacterTO& hero) const {
    if (playerPanel) playerPanel->Populate(player);
    if (playerDivision) playerDivision->Populate(player.division());
    if (cardPanel) cardPanel->Populate(*hero.card);
    const EntityTemplate* entity = GetEntity(&hero);
    if (heroTxt && entity) heroTxt->SetText(entity->name);
}

}  // namespace grindle
