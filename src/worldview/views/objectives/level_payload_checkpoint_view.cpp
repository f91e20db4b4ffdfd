/*
 * Swaps two objects for reached and not reached, and plays a sound and an effect on the change
 * between them. Init resets the memory of that change, so a reused marker can announce again.
 */
#include "worldview/views/objectives/level_payload_checkpoint_view.h"

#include <utility>

#include "app/pools/sceno_object_pooling.h"
#include "engine/frame/engine.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void LevelPayloadCheckpointView::Inject(Container& scope) {
    scope.Get(pool_);
}

void LevelPayloadCheckpointView::Init(int goalForTeam) {
    goalForTeam_ = goalForTeam;
    if (teamColors) teamColors->Team = goalForTeam;
    wasReached_ = false;
    SetCheckpointReached(false, false);
}

void LevelPayloadCheckpointView::SetCheckpointReached(bool hasReached, bool justReached) {
    SetActiveIfExists(reached, hasReached);
    SetActiveIfExists(notreached, !hasReached);
    // The exchange comes first so that the state is recorded in every case. A checkpoint first
    // shown as reached with justReached false is therefore no news later either.
    const bool isNews = !std::exchange(wasReached_, hasReached) && hasReached && justReached;
    if (!isNews) return;
    if (!reachedSound.empty()) GetEngine().audio.Post(reachedSound, &Object());
    if (reachedVfx) pool_->TryGetParticle(reachedVfx, &Object());
}

}  // namespace grindle
