/*
 * Switches off both lists of things to enable once the world is injected, then watches for the end
 * of the match and applies the winning or the losing lists one time.
 */
#include "worldview/views/level_event_toggler.h"

#include <utility>

#include "engine/container/container.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/level/level_scores.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void LevelEventToggler::Inject(Container& scope) {
    scope.Get(world_, hooks_);
    SetAllActive(false, onWorldEndedEnableWin);
    SetAllActive(false, onWorldEndedEnableLose);
}

// Who has no team wins with nobody.
void LevelEventToggler::OnUpdate() {
    // The exchange stands last, so toggled_ is set only when the world has really ended.
    if (!world_ || !world_->HasEnded() || std::exchange(toggled_, true)) return;
    const bool hasWon = world_->Scores->GetWinningTeam() == hooks_->UserTeam();
    SetAllActive(true, hasWon ? onWorldEndedEnableWin : onWorldEndedEnableLose);
    SetAllActive(false, hasWon ? onWorldEndedDisableWin : onWorldEndedDisableLose);
}

}  // namespace grindle
