/*
 * Supplies the steps that celebrations are built from: an intro that is waited for, and a sequence
 * of reward cards. Derived dialogs await these routines in the order they need and close
 * themselves afterwards.
 */
#include "gameui/celebrations/celebration_dialog.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "gameui/rewards/reward_cards_sequence.h"

namespace grindle {

void CelebrationDialog::OnWake() {
    BaseDialog::OnWake();
    if (!introAnimation) return;
    // PlayIntro starts the animation, so it must not start by itself as well.
    introAnimation->ActivationStyle = ActivationStyles::None;
    introAnimation->IgnoreTimeScale = false;
}

Routine CelebrationDialog::PlayIntro() {
    if (!introAnimation) co_return;
    introAnimation->OnTriggerSequence();
    while (introAnimation->IsPlaying()) co_await NextFrame{};
}

Routine CelebrationDialog::ShowRewards(std::shared_ptr<RewardingGroup> rewards, SceneObject* holder,
                                       bool withOutro) {
    // Each early return ends the routine at once, so a caller that awaits it simply goes on to its
    // next step.
    if (!rewards || !rewards->HasRewards()) co_return;
    const auto& config = RewardingUiOf(gameConfig_->Data());
    auto* cards = assets_->LoadAndInstantiate<RewardCardsSequence>(config.rewardCardsSequence(),
                                                                   holder ? holder : &Object());
    if (!cards) co_return;
    cards->OutroEnabled = withOutro;
    co_await cards->StartSequence(std::move(rewards));
}

}  // namespace grindle
