#include "gameui/rewards/abstract_reward_card.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "gameui/root/root_ui.h"

namespace grindle {

// Intros wait for the code, and go at the pace of the game's clock.
void AbstractRewardCard::OnCreate() {
    UIAnimSequence* intro = introAnimation         ? introAnimation
                            : sharedIntroAnimation ? sharedIntroAnimation->AnimSequence()
                                                   : nullptr;
    if (!intro) return;
    intro->ActivationStyle = ActivationStyles::None;
    intro->IgnoreTimeScale = false;
}

void AbstractRewardCard::Inject(Container& scope) {
    scope.Get(gameConfig_, ui_);
}

Routine AbstractRewardCard::StartSequence(std::shared_ptr<const RewardingStep> step) {
    Object().SetActive(true);
    if (introAnimation) {
        introAnimation->OnTriggerSequence();
    } else if (sharedIntroAnimation) {
        sharedIntroAnimation->OnTriggerSequence();
    }
    GetEngine().audio.Post("ui-card-display");
    co_await PopulateAnimated(step);
    co_await Celebrate(std::move(step));
}

}  // namespace grindle
