/*
 * Plays the screens of a reward group strictly in turn. StartSequence starts ShowSteps, which
 * awaits one ShowScreen for each asset of each collated step. Meanwhile the scale signal drives
 * the background through SetBackgroundScale, and after a screen a tween takes it back to 1.
 */
#include "gameui/rewards/screens/rewards_screen_sequence.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "foundation/logging/logger.h"
#include "gameui/rewards/reward_screen_background_scale.h"
#include "gameui/rewards/screens/abstract_reward_screen.h"
#include "meta/economy/rewarding_group.h"

namespace grindle {

void RewardsScreenSequence::Inject(Container& scope) {
    scope.Get(assets_, gameConfig_, scaleSignal_);
}

float RewardsScreenSequence::GetBackgroundScale() const {
    return bgScaleTarget ? bgScaleTarget->transform.Local().scale.x : 1;
}
void RewardsScreenSequence::SetBackgroundScale(float amount) {
    if (bgScaleTarget) bgScaleTarget->transform.SetLocalScale(glm::vec3(amount));
}

TaskletPtr RewardsScreenSequence::StartSequence(std::shared_ptr<RewardingGroup> rewards) {
    scale_ = Connection(*scaleSignal_, Bind<&RewardsScreenSequence::SetBackgroundScale>(this));
    return StartRoutine(ShowSteps(std::move(rewards)));
}

// The group is taken by value, so the coroutine shares its ownership through all the waits.
Routine RewardsScreenSequence::ShowSteps(std::shared_ptr<RewardingGroup> rewards) {
    if (!rewards) co_return;
    const auto& config = RewardingUiOf(gameConfig_->Data());
    const auto background = PropertyOf<&RewardsScreenSequence::GetBackgroundScale,
                                       &RewardsScreenSequence::SetBackgroundScale>(this);
    for (const auto& step : rewards->GetCollatedSteps()) {
        for (const ScenoAsset* asset : step->GetScreenAssets(config)) {
            co_await ShowScreen(step, asset);
            // Without a target the getter gives 1, so no tween is started. The tween is not
            // awaited: the loop goes on while it runs.
            if (GetBackgroundScale() == 1) continue;
            GetEngine().tweens.Start(To(background, 1, {.seconds = 0.25}));
        }
    }
}

Routine RewardsScreenSequence::ShowScreen(std::shared_ptr<const RewardingStep> step,
                                          const ScenoAsset* asset) {
    const Weak<AbstractRewardScreen> screen =
        assets_->LoadAndInstantiate<AbstractRewardScreen>(asset, &Object());
    if (!screen) {
        Logger::Warn("RewardsScreenSequence step:", step->Name, "- could not load step asset",
                     asset ? asset->id : "");
        co_return;
    }
    co_await screen->StartSequence(std::move(step));
    // The screen may have gone during the wait, so the weak pointer is asked again.
    if (screen) screen->Object().Destroy();
    // A step whose asset did not load returns earlier and costs no delay.
    co_await Seconds{NextRewardDelay};
}

}  // namespace grindle
