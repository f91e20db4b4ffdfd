#pragma once

#include <vector>

#include "gameui/gear/rarity_panel.h"
#include "gameui/portraits/entity_portrait_panel.h"

namespace grindle {

struct GearSkinTemplate;
struct GearTemplate;

// A piece of gear: what it is, who wears it, and whether the player has it. Each part may be
// missing.
class GearPanel : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* descTxt = nullptr;
    RarityPanel* rarityPanel = nullptr;
    Label* unlockTxt = nullptr;   // what brings it
    UiImage* coloring = nullptr;  // takes the colour of the gear
    EntityPortraitPanel* heroPortrait = nullptr;
    std::vector<SceneObject*> OwnGOs;
    std::vector<SceneObject*> EquippedGOs;
    std::vector<SceneObject*> NotEquippedGOs;

    void Populate(const GearTemplate& gear, const GearRarityTemplate* rarity,
                  const GearSkinTemplate* gearSkin, bool ownsGear, bool isEquipped) const;

    static constexpr auto Fields() {
        using G = GearPanel;
        return FieldsOf<&G::nameTxt, &G::descTxt, &G::rarityPanel, &G::unlockTxt, &G::coloring,
                        &G::heroPortrait, &G::OwnGOs, &G::EquippedGOs, &G::NotEquippedGOs>();
    }

  private:
    void ShowOwner(const GearTemplate& gear) const;
};

}  // namespace grindle
