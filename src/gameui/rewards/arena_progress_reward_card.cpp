#include "gameui/rewards/arena_progress_reward_card.h"

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "config/transfer/profile_inventory.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "meta/economy/rewarding_steps.h"

namespace grindle {

void ArenaProgressRewardCard::ShowProgress(int progress) {
    shown_.chestProgress = progress;
    arenaPanel->Populate(shown_, level_);
}

Routine ArenaProgressRewardCard::PopulateAnimated(std::shared_ptr<const RewardingStep> step) {
    const auto& gained = dynamic_cast<const RewardingArenaProgressStep&>(*step);
    const PlayerArenaProgressTO& now = gained.ArenaProgressed;
    if (arenaPanel && gained.ArenaProgressBefore < now.chestProgressTarget) {
        const bool isFull = now.chestStartOpenTimeMsecs > 0;
        shown_ = now;
        shown_.chestStartOpenTimeMsecs = 0;
        level_ = gained.ArenaProgressedLevel;
        ShowProgress(gained.ArenaProgressBefore);
        co_await Seconds{0.5};
        const auto progress =
            PropertyOf<&ArenaProgressRewardCard::Progress, &ArenaProgressRewardCard::ShowProgress>(
                this);
        const int target = isFull ? now.chestProgressTarget : now.chestProgress;
        co_await GetEngine().tweens.Start(To(progress, target, {.seconds = 0.5}));
        co_await Seconds{0.5};
    }
    if (arenaPanel) {
        arenaPanel->Populate(now, nullptr);
        co_await Seconds{0.5};
    }
    const auto& dialogs = MenuDialogsOf(gameConfig_->Data());
    co_await Seconds{dialogs.currencyRewardDelaySecs};
}

}  // namespace grindle
