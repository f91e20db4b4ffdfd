#include "gameui/rewards/reward_cards_sequence.h"

#include "engine/frame/engine.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void RewardCardsSequence::OnCreate() {
    SetActiveIfExists(card, false);
    if (outro) outro->ActivationStyle = ActivationStyles::None;
}

TaskletPtr RewardCardsSequence::StartSequence(std::shared_ptr<RewardingGroup> rewards) {
    return StartRoutine(ShowSteps(std::move(rewards)));
}

Routine RewardCardsSequence::ShowSteps(std::shared_ptr<RewardingGroup> rewards) {
    SceneObject* shown = nullptr;
    const auto steps = rewards ? rewards->GetCollatedSteps() : RewardingGroup::Steps();
    for (const auto& step : steps) {
        if (!card) break;
        if (shown) shown->Destroy();
        if (rewardStepName) rewardStepName->SetText(step->CategoryName);
        shown = &GetEngine().Instantiate(card->Object(), card->Object().Parent());
        shown->Get<Label>()->SetText(step->Name);
        shown->SetActive(true);
        GetEngine().audio.Post("ui-card-display");
        co_await Seconds{NextCardDelay};
    }
    if (!outro || !OutroEnabled) co_return;
    outro->OnTriggerSequence();
    while (WaitForOutro && outro->IsPlaying()) co_await NextFrame{};
}

}  // namespace grindle
