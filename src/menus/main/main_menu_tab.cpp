#include "menus/main/main_menu_tab.h"

#include "engine/container/container.h"
#include "meta/economy/player_inventory.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void MainMenuTab::Inject(Container& scope) {
    scope.Get(user_);
}

void MainMenuTab::OnStart() {
    if (!rooster) return;
    rooster->SetQueryCallback([user = user_, tab = Tab] {
        const PlayerInventory& inventory = user->Profile.Inventory;
        return tab == Tabs::Profile ? inventory.GetGemRoosterCount()
                                    : static_cast<int>(inventory.GachaBoxes().size());
    });
}

}  // namespace grindle
