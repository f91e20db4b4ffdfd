/*
 * Celebrates a new level of the player: the change of level, the portrait, a gem socket that may
 * have opened, and the rewards. PopulateAnimate fills the texts at once and then starts the
 * routine that plays the intro, pauses, shows the rewards and closes. It reads the profile for the
 * portrait, so Inject has to run first.
 */
#include "gameui/celebrations/player_leveled_up_dialog.h"

#include "app/config/game_config_handle.h"
#include "config/meta/gear_levels.h"
#include "config/meta/levelling.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/text/qz_lang.h"
#include "gameui/celebrations/hero_dialogs.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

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
    ShowSocket(levelFrom, levelTo);
    return StartRoutine(Animate(std::move(rewards)));
}

// The socket that is shown is the last one, if several levels have each opened one.
void PlayerLeveledUpDialog::ShowSocket(int levelFrom, int levelTo) const {
    const GemSocketTemplate* opened = nullptr;
    // The starting level is left out, as its sockets were open before. From 3 to 5 this looks at
    // levels 4 and 5; if only 4 opens a socket, that one is kept.
    for (int level = levelFrom + 1; level <= levelTo; ++level) {
        const auto* row = gameConfig_->Cache().GetPlayerLevelTemplate(level);
        if (row && !row->socketUnlocks().empty()) opened = row->socketUnlocks().back();
    }
    // Hides the text when no socket has opened, so the prototype's own text is not seen.
    SetActiveIfExists(socketTxt, opened != nullptr);
    if (!socketTxt || !opened) return;
    socketTxt->SetText(QZLang::Tran("player-socket-opened", {{"socket", opened->name}}));
}

// A hero who comes with the level is among the rewards, whose card celebrates him.
Routine PlayerLeveledUpDialog::Animate(std::shared_ptr<RewardingGroup> rewards) {
    co_await PlayIntro();
    const auto& dialogs = MenuDialogsOf(gameConfig_->Data());
    co_await Seconds{dialogs.heroLevelUpStartDelaySecs};
    // The cards play without their outro here, and the dialog closes as soon as they are done.
    co_await ShowRewards(std::move(rewards), rewardHolder, false);
    Close();
}

}  // namespace grindle
