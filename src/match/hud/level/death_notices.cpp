/*
 * Fills the two notices about a death and lets each end by itself. The one for the user's own
 * death destroys its object after a time taken from the config, so it must be injected before it
 * is populated; the one for a victim goes back to the pool when its animation completes.
 */
#include "match/hud/level/death_notices.h"

#include "app/config/game_config_handle.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "foundation/text/qz_lang.h"
#include "scenekit/pools/pooled_sceno_object.h"
#include "simulation/entities/entity.h"
#include "simulation/players/world_player.h"

namespace grindle {

void YouDiedDialog::Inject(Container& scope) {
    scope.Get(gameConfig_);
}

void YouDiedDialog::Populate(const Entity& killer, const Entity& victim) {
    constexpr double kSeconds = 2;
    constexpr double kAfterReplayStart = 0.2;
    if (killerPanel) killerPanel->Populate(killer.Owner.PlayerTO());
    if (victimPanel) victimPanel->Populate(victim.Owner.PlayerTO());
    state_ = &killer == &victim ? YouDiedState::SUICIDE : YouDiedState::OPPONENT_KILLED_YOU;
    // Calculate only returns state_, so it has to be set before this call.
    UpdateState();
    const auto& replay = OrDefault(gameConfig_->Data().GameplaySettings).instantReplay;
    // With a replay delay of 1.5 seconds the dialog lasts 1.7; without replay settings it lasts 2.
    Object().DestroyAfter(replay ? replay->autoStartDelaySeconds + kAfterReplayStart : kSeconds);
}

void YouKilledDialog::OnWake() {
    if (animation) animation->OnSequenceComplete.Add(Bind<&YouKilledDialog::AnimationEnded>(this));
}

void YouKilledDialog::Populate(const Entity& victim, bool onlyHelped) const {
    if (whatTxt) whatTxt->SetText(QZLang::Tran(onlyHelped ? "hud-you-helped" : "hud-you-beat"));
    if (victimPanel) victimPanel->Populate(victim.Owner.PlayerTO());
}

void YouKilledDialog::AnimationEnded() {
    PooledScenoObject::Release(&Object());
}

}  // namespace grindle
