/*
 * Adds the dialog that the menu config names to the UI and starts its show with the box and its
 * contents. If no dialog can be made, nothing is shown.
 */
#include "gameui/boxes/open_box.h"

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "gameui/boxes/gacha_box_open_dialog.h"
#include "gameui/root/root_ui.h"

namespace grindle {

void OpenBox(const RootUI& ui, GameConfigHandle& config, const GachaBoxTemplate& box,
             std::shared_ptr<RewardingGroup> contents) {
    const auto& screens = MainMenuOf(config.Data());
    auto* dialog = ui.AddDialogPrototypeFromAsset<GachaBoxOpenDialog>(screens.gachaBoxOpenDialog());
    if (dialog) dialog->StartSequence(box, std::move(contents));
}

}  // namespace grindle
