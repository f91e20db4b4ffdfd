/*
 * Plays the rewards of a match as one routine: intro, reward cards, outro, and then the panel
 * destroys itself. Each step waits for the one before, and missing animations or cards are
 * skipped. Meanwhile OnUpdate keeps the countdown to the next round current.
 */
#include "match/ending/round_ended_rewards.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "gameui/rewards/reward_cards_sequence.h"
#include "match/ending/next_round_text.h"
#include "meta/economy/rewarding_group.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void RoundEndedRewards::Inject(Container& scope) {
    scope.Get(assets_, gameConfig_, worldHooks_);
}

void RoundEndedRewards::OnCreate() {
    // ShowRewards triggers both animations at their turn, so they must not start by being
    // activated.
    for (UIAnimSequence* animation : {introAni, outroAni}) {
        if (animation) animation->ActivationStyle = ActivationStyles::None;
    }
}

void RoundEndedRewards::SetCanStayInRoom(bool canStay) const {
    SetAllActive(canStay, canStayInRoomElements);
}

void RoundEndedRewards::OnUpdate() {
    if (!nextRoundTxt) return;
    nextRoundTxt->SetText(GetNextRoundInTimeString(NextRoundStartTime, GetEngine().time.real));
}

Routine RoundEndedRewards::ShowRewards() {
    // Holding a shared pointer keeps the rewards alive over the waits below, even if the hooks let
    // go of them.
    const std::shared_ptr<RewardingGroup> gained = worldHooks_->UserRewards;
    if (!gained || !gained->HasRewards()) {
        // With nothing gained the panel goes at once, without intro or outro.
        Object().Destroy();
        co_return;
    }
    if (introAni) {
        introAni->OnTriggerSequence();
        while (introAni->IsPlaying()) co_await NextFrame{};
    }
    const auto& rewarding = RewardingUiOf(gameConfig_->Data());
    // Without a holder the cards are placed directly under the panel.
    auto* cards = assets_->LoadAndInstantiate<RewardCardsSequence>(
        rewarding.rewardCardsSequence(), rewardCardsHolder ? rewardCardsHolder : &Object());
    if (cards) {
        // Both flags are set before the sequence starts, so that the panel's own outro follows
        // that of the cards.
        cards->OutroEnabled = cards->WaitForOutro = true;
        co_await cards->StartSequence(gained);
    }
    if (outroAni) {
        outroAni->OnTriggerSequence();
        while (outroAni->IsPlaying()) co_await NextFrame{};
    }
    Object().Destroy();
}

}  // namespace grindle
