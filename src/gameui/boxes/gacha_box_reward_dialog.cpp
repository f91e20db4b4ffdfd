/*
 * Fills a panel with a won box when the dialog's animation starts, and takes the length of that
 * animation from the config.
 */
#include "gameui/boxes/gacha_box_reward_dialog.h"

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"

namespace grindle {

TaskletPtr GachaBoxRewardDialog::Populate(const GachaBoxTemplate& box) {
    // Set before the animation starts, since AnimationStart dereferences it.
    box_ = &box;
    return StartAnimation();
}

void GachaBoxRewardDialog::AnimationStart() {
    if (panel) panel->Populate(*box_);
}

float GachaBoxRewardDialog::GetDurationSecs() const {
    return MenuDialogsOf(gameConfig_->Data()).gachaBoxRewardDelaySecs;
}

}  // namespace grindle
