#include "gameui/celebrations/player_leveled_up_dialog.h"

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "gameui/celebrations/hero_dialogs.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void PlayerLeveledUpDialog::Inject(Container& scope) {
    CelebrationDialog::Inject(scope);
    scope.Get(user_);
}

TaskletPtr PlayerLeveledUpDialog::PopulateAnimate(int levelFrom, int levelTo,
                                                  std::shared_ptr<RewardingGroup> rewards) {
    GetEngine().audio.Post("levelup-player");
    if (lvlTxt) lvlTxt->SetText(GetLevelChangeText(levelFrom, levelTo));
    if (portrait) portrait->Populate(user_->Profile);
    return StartRoutine(Animate(std::move(rewards)));
}

// A hero who comes with the level is among the rewards, whose card celebrates him.
Routine PlayerLeveledUpDialog::Animate(std::shared_ptr<RewardingGroup> rewards) {
    co_await PlayIntro();
    const auto& dialogs = OrDefault(OrDefault(gameConfig_->Data().uiFrontEnd).dialogs);
    co_await Seconds{dialogs.heroLevelUpStartDelaySecs};
    co_await ShowRewards(std::move(rewards), rewardHolder, false);
    Close();
}

}  // namespace grindle
