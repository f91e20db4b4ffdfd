/*
 * Fills a panel with the name and icon of the hero's first ability of the asked ultimate level, or
 * hides it if there is none.
 */
#include "gameui/heroes/ultimate_panel.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/entities.h"

namespace grindle {

void UltimatePanel::Inject(Container& scope) {
    scope.Get(assets_);
}

void UltimatePanel::Populate(const CharacterEntityTemplate& hero, int ultimateLevel) const {
    const auto found = std::ranges::find_if(
        hero.abilitiesInfo, [=](const auto& info) { return info->ultimateLevel == ultimateLevel; });
    const bool exists = found != hero.abilitiesInfo.end();
    Object().SetActive(exists);
    if (!exists) return;
    if (nameTxt) nameTxt->SetText((*found)->name);
    // Inject must have run before, as the icon is loaded through assets_.
    if (iconImg) iconImg->SetSprite(assets_->Load<Sprite>((*found)->icon()));
}

}  // namespace grindle
