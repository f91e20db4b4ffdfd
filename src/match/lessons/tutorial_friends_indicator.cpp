/*
 * Feeds a TutorialEntityPointer with the user's filler-AI team mates, and has its own object
 * destroyed some seconds after the first of them could be marked. It hooks itself to the pointer
 * on waking and is asked through PopulatePositions from then on.
 */
#include "match/lessons/tutorial_friends_indicator.h"

#include "engine/container/container.h"
#include "engine/objects/scene_object.h"
#include "simulation/core/world.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void TutorialFriendsIndicator::Inject(Container& scope) {
    scope.Get(world_, worldView_);
}

void TutorialFriendsIndicator::OnWake() {
    if (friendsPointer) friendsPointer->Populator = this;
}

void TutorialFriendsIndicator::OnStart() {
    Object().SetSiblingIndex(0);
}

void TutorialFriendsIndicator::PopulatePositions(std::vector<glm::vec3>& positions) {
    const WorldPlayer* user = world_->Players->User();
    if (!user || !user->HasActiveEntity()) return;
    for (const WorldPlayer* player : world_->Players->ActivePlayers()) {
        if (!player->IsFillerAi || player->Team != user->Team || !player->HasActiveEntity())
            continue;
        TutorialEntityPointer::AddMarker(positions, *worldView_, *player->GetEntity());
    }
    // AddMarker adds nothing for a hero without a view, so the countdown starts with the first
    // real mark. The exchange stands last and flips wasSeen_ once; later pictures do not schedule
    // the destruction again.
    if (!positions.empty() && !std::exchange(wasSeen_, true)) Object().DestroyAfter(showForSeconds);
}

}  // namespace grindle
