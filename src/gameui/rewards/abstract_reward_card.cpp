#include "gameui/rewards/abstract_reward_card.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"

namespace grindle {

void LeaveToCode(UIAnimSequence* sequence) {
    if (!sequence) return;
    sequence->ActivationStyle = ActivationStyles::None;
    sequence->IgnoreTimeScale = false;
}

void AbstractRewardCard::OnCreate() {
    LeaveToCode(introAnimation);
}

void AbstractRewardCard::Inject(Container& scope) {
    scope.Get(gameConfig_);
}

Routine AbstractRewardCard::StartSequence(std::shared_ptr<const RewardingStep> step) {
    Object().SetActive(true);
    if (introAnimation) introAnimation->OnTriggerSequence();
    GetEngine().audio.Post("ui-card-display");
    co_await PopulateAnimated(std::move(step));
}

}  // namespace grindle
