/*
 * Runs a reward screen from its intro, through the wait for a press, to its outro. OnUpdate reads
 * the pointer and sets hurry_ or pressed_, and StartSequence waits on the latter.
 */
#include "gameui/rewards/screens/abstract_reward_screen.h"

#include "engine/frame/engine.h"
#include "gameui/utils/reveal.h"
#include "meta/economy/rewarding_group.h"

namespace grindle {

void AbstractRewardScreen::OnCreate() {
    DisableAutoActivation(outroAni);
}

void AbstractRewardScreen::OnUpdate() {
    Engine& engine = GetEngine();
    if (!IsPointerDown(engine.input)) return;
    constexpr float kHurried = 4;
    if (introEnded_) {
        pressed_ = true;
    } else if (canSpeedThrough && !hurry_) {
        hurry_ = engine.time.RequestScale(kHurried);
    }
}

Routine AbstractRewardScreen::StartSequence(std::shared_ptr<const RewardingStep> step) {
    OnBeforeIntroAni(*step);
    if (introAni && !introAni->IsPlaying()) introAni->PlayFromStart();
    co_await PopulateAnimated(step);
    while (introAni && introAni->IsPlaying()) co_await NextFrame{};
    // Must come before the wait, since OnUpdate and GoOn set pressed_ only once this is true.
    introEnded_ = true;
    // Gives up the faster time, so that this request does not hurry the outro.
    hurry_ = nullptr;
    while (requiresTapToContinue && !pressed_) co_await NextFrame{};
    OnOutroAniStarted();
    if (!outroAni) co_return;
    outroAni->PlayFromStart();
    while (outroAni->IsPlaying()) co_await NextFrame{};
}

}  // namespace grindle
