/*
 * Gives the rooster on a menu button a callback that reads the player's inventory anew at each
 * query: gems for the Profile tab, boxes otherwise.
 */
#include "menus/main/main_menu_tab.h"

#include <algorithm>

#include "engine/container/container.h"
#include "meta/economy/player_inventory.h"
#include "meta/profile/user_profile.h"

namespace grindle {
namespace {

// Counts the boxes that the game still knows.
int CountBoxes(const PlayerInventory& inventory) {
    // Null entries do not count: five entries of which two are null give 3.
    const auto boxes = inventory.GachaBoxes();
    return static_cast<int>(std::ssize(boxes) - std::ranges::count(boxes, nullptr));
}

}  // namespace

void MainMenuTab::Inject(Container& scope) {
    scope.Get(user_);
}

void MainMenuTab::OnStart() {
    if (!rooster) return;
    rooster->SetQueryCallback([user = user_, tab = Tab] {
        const PlayerInventory& inventory = user->Profile.Inventory;
        return tab == Tabs::Profile ? inventory.GetGemRoosterCount() : CountBoxes(inventory);
    });
}

}  // namespace grindle
