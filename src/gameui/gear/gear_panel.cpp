/*
 * Fills a panel with one piece of gear and switches three groups of objects by whether the player
 * has it and wears it.
 */
#include "gameui/gear/gear_panel.h"

#include <algorithm>

#include "app/config/config_extensions.h"
#include "config/gameplay/entities.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void GearPanel::Populate(const GearTemplate& gear, const GearRarityTemplate* rarity,
                         const GearSkinTemplate* gearSkin, bool ownsGear, bool isEquipped) const {
    if (nameTxt) nameTxt->SetText(gear.name);
    if (descTxt) descTxt->SetText(gear.desc);
    // A count of -1 makes RarityPanel leave its number blank.
    if (rarityPanel) rarityPanel->Populate(rarity, -1);
    if (unlockTxt) unlockTxt->SetText(ownsGear ? "" : gear.unlockFromTxt);
    // The colour of a skin goes before that of the gear itself.
    if (coloring) {
        coloring->SetColour(gearSkin ? ConfigExtensions::GetColor(*gearSkin)
                                     : ConfigExtensions::GetColor(gear));
    }
    ShowOwner(gear);
    // Gear that the player doesn't own turns off all three groups, even if isEquipped is true;
    // owned gear turns on the first and exactly one of the other two.
    SetAllActive(ownsGear, OwnGOs);
    SetAllActive(ownsGear && isEquipped, EquippedGOs);
    SetAllActive(ownsGear && !isEquipped, NotEquippedGOs);
}

void GearPanel::ShowOwner(const GearTemplate& gear) const {
    if (!heroPortrait) return;
    const auto owners = gear.owners();
    // The list of owners may hold null entries; the first real one is shown.
    const auto owner =
        std::ranges::find_if(owners, [](const EntityTemplate* hero) { return hero; });
    const bool isKnown = owner != owners.end();
    if (isKnown) heroPortrait->Populate(**owner, false);
    // The portrait may stand on the panel's own object, which stays.
    if (&heroPortrait->Object() != &Object()) heroPortrait->Object().SetActive(isKnown);
}

}  // namespace grindle
