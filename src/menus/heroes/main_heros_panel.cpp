/*
 * Fills the container with one button per visible hero and passes a press on to EntitySelected.
 */
#include "menus/heroes/main_heros_panel.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "app/settings/device_settings.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void MainHerosPanel::OnCreate() {
    HideIfParented(ButtonPrototype, &Object());
}

void MainHerosPanel::Inject(Container& scope) {
    scope.Get(assets_, gameConfig_, device_, detailShow_);
}

void MainHerosPanel::Refresh() {
    if (!ButtonPrototype || !listContainer) return;
    // Refresh runs at every enabling, so the buttons of the last time have to go first, or each
    // hero would be listed twice.
    DestroyChildren(listContainer, true);
    for (const EntityTemplate* hero : gameConfig_->Cache().EntitiesSorted) {
        if (!GameConfigCache::IsCharacterVisible(hero, device_->DebugMode.Get())) continue;
        auto* button = assets_->InstantiateInjected(ButtonPrototype, listContainer);
        button->Object().SetActive(true);
        button->Populate(*hero);
        // Stored as const EntityTemplate*, exactly the type that OnHeroClicked casts to;
        // std::any_cast throws on any other.
        button->UserData = hero;
        button->Clicked.Add(Bind<&MainHerosPanel::OnHeroClicked>(this));
    }
}

void MainHerosPanel::OnHeroClicked(ButtonSymbol& button) {
    EntitySelected(*std::any_cast<const EntityTemplate*>(button.UserData));
}

}  // namespace grindle
